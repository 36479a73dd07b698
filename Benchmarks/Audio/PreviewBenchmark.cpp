#include "Audio/SongForPreview.h"
#include "Preview/MixBuild.h"
#include "Preview/QvxPlayer.h"

#include <benchmark/benchmark.h>

static const SongForPreview& song()
{
    static const SongForPreview madeOnce;
    return madeOnce;
}

static void previewOfVersion (benchmark::State& state)
{
    const auto request = song().versionRequest();

    for (auto _ : state)
        benchmark::DoNotOptimize (buildMix (request));
}

BENCHMARK (previewOfVersion)
    ->Name ("preview of a version")
    ->Unit (benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();

static void previewOfMaterial (benchmark::State& state)
{
    const auto request = song().materialRequest();

    for (auto _ : state)
        benchmark::DoNotOptimize (buildMix (request));
}

BENCHMARK (previewOfMaterial)
    ->Name ("preview of the material")
    ->Unit (benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();

/** One callback of 512 samples, which last 11.6 ms, with everything on that costs time. */
static void playerCallback (benchmark::State& state)
{
    QvxPlayer player;
    player.installBuiltMix (*buildMix (song().materialRequest()), false);
    player.setClick (true, 128, 0);
    player.prepareToPlay (512, 44100);
    juce::AudioBuffer<float> buffer (2, 512);

    for (auto _ : state)
    {
        player.setPlaying (true);
        player.getNextAudioBlock (juce::AudioSourceChannelInfo (buffer));
    }
}

BENCHMARK (playerCallback)->Name ("player callback")->Unit (benchmark::kMicrosecond);
