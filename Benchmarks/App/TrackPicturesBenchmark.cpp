#include "Audio/SongForPreview.h"
#include "Rows/TrackPictures.h"

#include <benchmark/benchmark.h>

static void drawSong (benchmark::State& state)
{
    const SongForPreview preview;

    for (auto _ : state)
        benchmark::DoNotOptimize (materialPeakEnvelopes (preview.material, 128, 0.1));
}

BENCHMARK (drawSong)
    ->Name ("draw the tracks of a song")
    ->Unit (benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();

/** The user waits for it with every version that is shown. */
static void drawVersion (benchmark::State& state)
{
    SongForPreview preview;
    Song song;
    song.pictures = materialPeakEnvelopes (preview.material, 128, 0.1);
    song.analysis.measurements.secondsPerBar = SongForPreview::secondsPerBar;
    song.analysis.measurements.offsetSeconds = 0.1;
    song.audio.tracks = std::move (preview.material);

    for (auto _ : state)
        benchmark::DoNotOptimize (versionTrackWaves (song, preview.version, preview.gestures, preview.swellClips));
}

BENCHMARK (drawVersion)
    ->Name ("draw the tracks of a version")
    ->Unit (benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();
