#include "Preview/MixBuild.h"
#include "Preview/QvxPlayer.h"

#include <benchmark/benchmark.h>

#include <cmath>

using namespace tarnik;

/** Four minutes of music: 20 tracks and 128 bars, with four drops that rolls, sweeps and swells lead into. */
class SongForPreview
{
public:
    SongForPreview()
    {
        for (std::size_t track = 0; track < 20; ++track)
        {
            AnalysisTrack analysisTrack;
            analysisTrack.role = "harm";
            analysisTrack.samples.resize (static_cast<std::size_t> (bars * secondsPerBar * analysisSampleRate));

            for (std::size_t i = 0; i < analysisTrack.samples.size(); ++i)
                analysisTrack.samples[i] = 0.04f * static_cast<float> ((i * (track + 3)) % 101) / 101;

            material.push_back (std::move (analysisTrack));
            version.lanes.push_back ({ std::vector<float> (bars, 1.0f), std::vector<int> (bars) });
        }

        version.built = true;
        version.bars = bars;

        for (int drop = 33; drop <= bars; drop += 32)
            addTransitionsInto (drop);
    }

    MixRequest materialRequest() const { return makeMaterialMixRequest (material, {}, {}, {}); }

    MixRequest versionRequest() const
    {
        return makeProposalMixRequest (materialRequest(), version, secondsPerBar, 0.1, &gestures, &swellClips);
    }

private:
    static constexpr int bars = 128;
    static constexpr double secondsPerBar = 1.875;

    void addTransitionsInto (int drop)
    {
        gestures::FilterSweep sweep { drop - 8.0, 8, 1, 150, 0.5, {} };

        for (std::uint64_t track = 0; track < 12; ++track)
            sweep.lanes.push_back ({ track, 0.6, 1, true });

        for (int piece = 0; piece < 12; ++piece)
            gestures.pieces.push_back ({ 1, drop - 1.5 + piece * 0.125, 5, 0.125, 0.5f });

        for (std::uint64_t track = 0; track < 20; track += 2)
            version.tails.push_back ({ track, drop, drop, 1 });

        QvxSwellRender::ClipAudio swell;
        swell.ok = true;
        swell.audio.setSize (2, static_cast<int> (secondsPerBar * 44100));
        swell.audio.clear();
        swell.sampleRate = 44100;
        swell.targetBar = drop;
        swell.clipBars = 1;
        swellClips.push_back ({ 2, gestures.swells.size(), swell });
        gestures.swells.push_back ({ 2, drop, 5, 0.25, static_cast<double> (drop), 1 });
        gestures.sweeps.push_back (std::move (sweep));
    }

    std::vector<AnalysisTrack> material;
    ArrangementVersion version;
    gestures::Gestures gestures;
    std::vector<QvxSwellRender::FinishedClip> swellClips;
};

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
