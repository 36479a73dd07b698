#include "Analysis/TrackMeasurements.h"

#include <benchmark/benchmark.h>

#include <cmath>

using namespace tarnik;

/** Twenty tracks of four minutes at 120 BPM: a noise on every beat that fades at a speed of the track's own. */
static std::vector<AnalysisTrack> makeTracks()
{
    constexpr auto samplesPerBeat = 11025;

    std::vector<AnalysisTrack> tracks (20);
    auto noise = 1u;

    for (std::size_t i = 0; i < tracks.size(); ++i)
    {
        tracks[i].role = "harm";

        for (auto sample = 0; sample < 480 * samplesPerBeat; ++sample)
        {
            noise = noise * 1664525 + 1013904223;
            const auto fade = std::exp (-static_cast<float> (i * (sample % samplesPerBeat)) / samplesPerBeat);
            tracks[i].samples.push_back (fade * (static_cast<float> (noise >> 8) / 0x1p24f - 0.5f));
        }
    }

    return tracks;
}

static void measureTwentyTracks (benchmark::State& state)
{
    const auto tracks = makeTracks();

    for (auto _ : state)
        benchmark::DoNotOptimize (measureTracks (tracks, 120, 0));
}

BENCHMARK (measureTwentyTracks)->Unit (benchmark::kMillisecond);
