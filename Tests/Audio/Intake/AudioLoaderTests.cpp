#include "Intake/AudioLoader.h"

#include "Support/CapturedLog.h"
#include "Support/TemporaryFolder.h"
#include "Support/WavFile.h"

#include <gtest/gtest.h>
#include <limits>

using QvxAudioLoader::Mode;

namespace
{
/** Collects the calls from all threads. */
struct ProgressCalls
{
    QvxAudioLoader::Progress listener()
    {
        return [this] (int done, int total, const juce::String& name)
        {
            const juce::ScopedLock oneAtATime (lock);
            calls.add (juce::String (done) + "/" + juce::String (total) + " " + name);
        };
    }

    juce::StringArray calls;
    juce::CriticalSection lock;
};
} // namespace

TEST (AudioLoader, MakesATrackOfEveryFileThatCanBeRead)
{
    TemporaryFolder folder;
    const auto tone = makeTone (440, 0.5f, 44100, 10);
    const auto missing = folder.file ("2 gone.wav").getFullPathName();
    const auto broken = folder.file ("4 text.wav");
    broken.create();
    broken.replaceWithText ("no audio");

    const juce::StringArray files { writeWav (folder.file ("1 Kick.wav"), tone, 44100, 16),
                                    missing,
                                    writeWav (folder.file ("3 Bass.wav"), tone, 44100),
                                    broken.getFullPathName() };
    ProgressCalls progress;
    CapturedLog log;
    const auto result = QvxAudioLoader::run (files, progress.listener(), 0, {}, Mode::Stems);

    EXPECT_EQ (result.error, "");
    EXPECT_EQ (result.skipped, (juce::StringArray { "missing " + missing, "no reader for 4 text.wav" }));
    EXPECT_EQ (
        log.lines,
        (juce::StringArray { "Load | skipped | missing " + missing, "Load | skipped | no reader for 4 text.wav" }));
    EXPECT_EQ (progress.calls.size(), 3);
    EXPECT_EQ (progress.calls[2], "4/4 ");

    ASSERT_EQ (result.tracks.size(), 2);
    ASSERT_EQ (result.sources.size(), 2);
    const auto& track = result.tracks[1];
    const auto& source = result.sources[1];
    EXPECT_EQ (track.key, "3 Bass.wav#3");
    EXPECT_EQ (track.role, "bass");
    EXPECT_EQ (track.samples.size(), 10 * 22050);
    EXPECT_NEAR (track.peak, 0.5, 0.001);
    EXPECT_NEAR (*std::ranges::max_element (track.samples), 0.5, 0.01);
    EXPECT_EQ (source.path, files[2]);
    EXPECT_EQ (source.sampleRate, 44100);
    EXPECT_EQ (source.channels, 2);
    EXPECT_EQ (source.seconds, 10);
}

TEST (AudioLoader, SilencesSamplesThatAreNoNumbers)
{
    TemporaryFolder folder;
    auto tone = makeTone (440, 0.5f, 44100, 1);
    tone.setSample (0, 10000, std::numeric_limits<float>::quiet_NaN());
    tone.setSample (1, 20000, std::numeric_limits<float>::infinity());

    const auto result = QvxAudioLoader::run ({ writeWav (folder.file ("a.wav"), tone, 44100) }, {}, 1, {}, Mode::Stems);
    ASSERT_EQ (result.tracks.size(), 1);
    EXPECT_NEAR (result.tracks[0].peak, 0.5, 0.001);
    EXPECT_TRUE (std::ranges::all_of (result.tracks[0].samples, [] (auto sample) { return std::abs (sample) < 0.6f; }));
}

TEST (AudioLoader, SaysWhyNothingWasLoaded)
{
    TemporaryFolder folder;
    const auto a = folder.file ("a.wav").getFullPathName(), b = folder.file ("b.wav").getFullPathName();

    struct Case
    {
        juce::StringArray files;
        Mode mode;
        juce::String error;
    };
    for (const auto& [files, mode, error] :
         { Case { {}, Mode::Stems, "No audio files were selected." },
           Case { { a, b }, Mode::FullMix, "The full-mix path takes exactly one file, not 2." },
           Case { { a, b }, Mode::Stems, "missing " + a + "\nmissing " + b } })
    {
        ProgressCalls progress;
        const auto result = QvxAudioLoader::run (files, progress.listener(), 0, {}, mode);
        EXPECT_EQ (result.error, error);
        EXPECT_TRUE (result.tracks.empty() && result.sources.empty());
        EXPECT_TRUE (progress.calls.isEmpty());
    }
}

TEST (AudioLoader, StopsInTheMiddleOfAFile)
{
    TemporaryFolder folder;
    const auto longFile = writeWav (folder.file ("long.wav"), makeTone (440, 0.5f, 44100, 60), 44100, 16);
    const auto shortFile = writeWav (folder.file ("short.wav"), makeTone (440, 0.5f, 44100, 0.1), 44100, 16);

    const auto cancel = std::make_shared<std::atomic<bool>> (false);
    const auto result = QvxAudioLoader::run (
        { longFile, shortFile },
        [&] (auto...) { *cancel = true; },
        2,
        cancel,
        Mode::Stems);

    EXPECT_TRUE (result.cancelled);
    EXPECT_EQ (result.error, "");
    EXPECT_TRUE (result.tracks.empty() && result.skipped.isEmpty());
    EXPECT_TRUE (QvxAudioLoader::run ({ longFile }, {}, 0, cancel, Mode::Stems).cancelled);
}

TEST (AudioLoader, SplitsAFinishedMixIntoBands)
{
    TemporaryFolder folder;
    const auto mix = writeWav (folder.file ("mix.wav"), makeTone (100, 0.5f, 44100, 1), 44100);

    const auto result = QvxAudioLoader::run ({ mix }, {}, 0, {}, Mode::FullMix);
    EXPECT_EQ (result.tracks.size(), 1);
    EXPECT_EQ (result.analysisTracks.size(), 3);
    EXPECT_EQ (result.analysisSource, (std::vector { 0, 0, 0 }));

    auto cancelled = result;
    EXPECT_FALSE (
        QvxAudioLoader::checkConsistency (cancelled, Mode::FullMix, std::make_shared<std::atomic<bool>> (true)));
    EXPECT_TRUE (cancelled.cancelled && cancelled.error.isEmpty() && cancelled.tracks.empty());
}

TEST (AudioLoader, EmptiesAResultWithWrongReferences)
{
    QvxAudioLoader::Result result;
    result.tracks.resize (2);
    result.sources.resize (2);
    result.analysisTracks.resize (1);
    result.analysisSource = { 2 };

    EXPECT_FALSE (QvxAudioLoader::checkConsistency (result, Mode::Stems));
    EXPECT_EQ (result.error, "An analysis track points at source 2, and there are 2.");
    EXPECT_TRUE (result.tracks.empty() && result.sources.empty() && result.analysisTracks.empty());
}
