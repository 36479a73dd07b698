#include "Rendering/RenderedFiles.h"

#include <benchmark/benchmark.h>

/** Twenty tracks of four minutes at 120 BPM, which play five files. */
class SongForExport
{
public:
    SongForExport()
    {
        folder.createDirectory();
        analysis.measurements.secondsPerBar = 2;
        version.built = true;
        version.bars = bars;

        for (int i = 0; i < 5; ++i)
            writeNoise (folder.getChildFile (juce::String (i) + ".wav"), i);

        for (std::uint64_t i = 0; i < 20; ++i)
        {
            tracks.push_back ({});
            tracks.back().role = "harm";
            sources.push_back (
                { folder.getChildFile (juce::String (i % 5) + ".wav").getFullPathName(), 44100, 2, 240 });
            version.clips.push_back ({ i, 1, bars, 1, 1 });
        }
    }

    ~SongForExport() { folder.deleteRecursively(); }

    ExportInputs inputs() const { return { &tracks, &sources, &analysis, &version, nullptr }; }

    juce::StringArray paths() const
    {
        juce::StringArray all;

        for (const auto& source : sources)
            all.add (source.path);

        return all;
    }

    const juce::File folder = juce::File::createTempFile ("render");

private:
    static constexpr int bars = 120;

    static void writeNoise (const juce::File& file, int seed)
    {
        constexpr int sampleRate = 44100;

        juce::Random random (seed);
        juce::AudioBuffer<float> second (2, sampleRate);

        for (int i = 0; i < sampleRate; ++i)
            for (int channel = 0; channel < 2; ++channel)
                second.setSample (channel, i, 0.1f * (random.nextFloat() - 0.5f));

        std::unique_ptr<juce::OutputStream> stream = file.createOutputStream();
        const auto writer = juce::WavAudioFormat().createWriterFor (
            stream,
            juce::AudioFormatWriterOptions().withSampleRate (sampleRate).withNumChannels (2).withBitsPerSample (16));

        for (int i = 0; i < 2 * bars; ++i)
            writer->writeFromAudioSampleBuffer (second, 0, sampleRate);
    }

    std::vector<tarnik::AnalysisTrack> tracks;
    std::vector<QvxAudioLoader::SourceInfo> sources;
    tarnik::AnalysisResult analysis;
    tarnik::ArrangementVersion version;
};

static void renderMix (benchmark::State& state)
{
    const SongForExport song;

    for (auto _ : state)
        if (! renderFullMixWav (song.inputs(), song.folder.getChildFile ("mix.wav")).ok)
            state.SkipWithError ("It can't be rendered.");
}

BENCHMARK (renderMix)->Name ("render a mix")->Unit (benchmark::kMillisecond)->UseRealTime();

static void renderTracks (benchmark::State& state)
{
    const SongForExport song;

    for (auto _ : state)
        if (! renderTrackZip (song.inputs(), song.folder.getChildFile ("tracks.zip")).ok)
            state.SkipWithError ("They can't be rendered.");
}

BENCHMARK (renderTracks)->Name ("render an archive of tracks")->Unit (benchmark::kMillisecond)->UseRealTime();

/** What others need for the same mix. */
static void mixWithSox (benchmark::State& state)
{
    const SongForExport song;
    auto command = song.paths();
    command.insert (0, "sox");
    command.insert (1, "-m");
    command.add (song.folder.getChildFile ("mix.wav").getFullPathName());

    for (auto _ : state)
    {
        juce::ChildProcess sox;

        if (! sox.start (command) || ! sox.waitForProcessToFinish (-1) || sox.getExitCode() != 0)
        {
            state.SkipWithError ("sox isn't there.");
            return;
        }
    }
}

BENCHMARK (mixWithSox)->Name ("render a mix with sox")->Unit (benchmark::kMillisecond)->UseRealTime();
