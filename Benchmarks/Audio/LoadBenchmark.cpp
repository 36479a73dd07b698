#include "BenchmarkFolder.h"
#include "Intake/AudioFiles.h"
#include "Intake/CachedLoad.h"

#include <benchmark/benchmark.h>

/** Seventeen stems of four minutes at 120 BPM: each plays a noise on every beat that fades at a speed of its own, and
    pauses in other phrases of eight bars. */
static void writeSong (const juce::File& folder)
{
    constexpr std::array names { "Kick", "Snare", "Hats", "Bass", "Pad", "Lead", "Vocal", "FX" };
    constexpr int stems = 17, beats = 480, beatsPerPhrase = 32, sampleRate = 44100;

    juce::Random random (1);
    juce::AudioBuffer<float> beat (2, sampleRate / 2), silence (2, sampleRate / 2);
    silence.clear();

    for (int stem = 0; stem < stems; ++stem)
    {
        for (int i = 0; i < beat.getNumSamples(); ++i)
            for (int channel = 0; channel < 2; ++channel)
                beat.setSample (channel,
                                i,
                                (random.nextFloat() - 0.5f) * std::exp (-0.0001f * static_cast<float> (i * stem)));

        const auto file = folder.getChildFile (juce::String (stem + 1) + " " + names[stem % names.size()] + ".wav");
        std::unique_ptr<juce::OutputStream> stream = file.createOutputStream();
        const auto writer = juce::WavAudioFormat().createWriterFor (
            stream,
            juce::AudioFormatWriterOptions().withSampleRate (sampleRate).withNumChannels (2).withBitsPerSample (16));
        for (int i = 0; i < beats; ++i)
        {
            const auto isPause = (i / beatsPerPhrase * 5 + stem * 3) % 7 < 2;
            writer->writeFromAudioSampleBuffer (isPause ? silence : beat, 0, beat.getNumSamples());
        }
    }
}

namespace
{
/** A track cache that no load has used yet, and the files to load. Both vanish at the end, but never files of the user. */
struct LoadingPlace
{
    LoadingPlace()
    {
        access.root = folder.getChildFile ("cache");
        access.enabled = true;
        if (song.isEmpty())
        {
            folder.getChildFile ("song").createDirectory();
            writeSong (folder.getChildFile ("song"));
            song = folder.getChildFile ("song").getFullPathName();
        }
    }

    ~LoadingPlace() { folder.deleteRecursively(); }

    QvxCachedLoad::Ergebnis load() const
    {
        QvxCachedLoad::Request request;
        request.files = collectAudioFiles ({ song });
        request.access = access;
        return QvxCachedLoad::run (request);
    }

    const juce::File folder = juce::File::createTempFile ("");
    juce::String song = benchmarkFolder();
    QvxTrackCache::Access access;
};
} // namespace

static void loadCold (benchmark::State& state)
{
    const LoadingPlace place;
    for (auto _ : state)
    {
        if (const auto error = place.load().audio.error; error.isNotEmpty())
            state.SkipWithError (error.toRawUTF8());

        state.PauseTiming();
        place.access.root.deleteRecursively();
        state.ResumeTiming();
    }
}

static void loadWarm (benchmark::State& state)
{
    const LoadingPlace place;
    place.load();
    for (auto _ : state)
        if (! place.load().cacheHit)
            state.SkipWithError ("The track cache doesn't have these files.");
}

BENCHMARK (loadCold)->Name ("load cold")->Unit (benchmark::kMillisecond)->UseRealTime();
BENCHMARK (loadWarm)->Name ("load warm")->Unit (benchmark::kMillisecond)->UseRealTime();
