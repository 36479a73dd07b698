#include "LogicPackage/LogicMedia.h"

#include "Support/TemporaryFolder.h"
#include "Support/WavFile.h"

#include <gtest/gtest.h>

static LogicMediaFile probe (const juce::File& file)
{
    LogicMediaFile media;
    EXPECT_TRUE (probeLogicMedia (file, media));
    return media;
}

/** A short file; with the ending ".flac" it is one. */
static LogicMediaFile makeMedia (const juce::File& file, double sampleRate = 44100)
{
    const auto tone = makeTone (440, 0.5f, sampleRate, 0.1);
    writeWav (file, tone, sampleRate, 16);
    if (file.hasFileExtension ("flac"))
    {
        file.deleteFile();
        std::unique_ptr<juce::OutputStream> stream = file.createOutputStream();
        juce::FlacAudioFormat()
            .createWriterFor (
                stream,
                juce::AudioFormatWriterOptions().withSampleRate (sampleRate).withNumChannels (2).withBitsPerSample (16))
            ->writeFromAudioSampleBuffer (tone, 0, tone.getNumSamples());
    }

    return probe (file);
}

/** A recording whose program ended before it wrote the lengths. */
static LogicMediaFile makeUnfinishedWav (const juce::File& file)
{
    makeMedia (file);
    juce::MemoryBlock bytes;
    file.loadFileAsData (bytes);
    const std::string_view text (static_cast<const char*> (bytes.getData()), bytes.getSize());
    for (const auto* const chunk : { "RIFF", "data" })
        std::memset (bytes.begin() + text.find (chunk) + 4, 0, 4);
    file.replaceWithData (bytes.getData(), bytes.getSize());
    return probe (file);
}

TEST (LogicMedia, FilesThatLogicReadsAreCopiedAndOthersConverted)
{
    TemporaryFolder sources;
    TemporaryFolder project;
    LogicMediaFolder folder { .folder = project.folder };

    const auto place = [&] (const LogicMediaFile& media) { return prepareLogicMedia (media, folder, {}); };

    const auto kick = makeMedia (sources.file ("a/kick.wav"));
    const auto copy = place (kick);
    EXPECT_EQ (copy.fileName, "kick.wav");
    EXPECT_EQ (copy.bits, 16);
    EXPECT_TRUE (project.file ("kick.wav").hasIdenticalContentTo (kick.file));
    EXPECT_EQ (place (makeMedia (sources.file ("b/Kick.WAV"))).fileName, "Kick 2.WAV");
    EXPECT_EQ (place (kick).fileName, "kick.wav");

    for (const auto& media : { place (makeMedia (sources.file ("bass.flac"))),
                               place (makeMedia (sources.file ("pad.wav"), 48000)),
                               place (makeUnfinishedWav (sources.file ("voice.wav"))) })
    {
        EXPECT_EQ (media.container, "WAV");
        EXPECT_EQ (media.bits, 32);
        EXPECT_EQ (media.sampleRate, 44100);
        EXPECT_EQ (media.length, 4410);
    }
    EXPECT_EQ (project.folder.getNumberOfChildFiles (juce::File::findFiles), 5);
}

TEST (LogicMedia, ACancelledCopyLeavesNoFile)
{
    TemporaryFolder sources;
    TemporaryFolder project;
    LogicMediaFolder folder { .folder = project.folder };
    const auto media =
        prepareLogicMedia (makeMedia (sources.file ("kick.wav")), folder, std::make_shared<std::atomic<bool>> (true));
    EXPECT_EQ (media.fileName, "");
    EXPECT_EQ (project.folder.getNumberOfChildFiles (juce::File::findFiles), 0);
}

TEST (LogicMedia, ProjectTakesARateThatLogicAndMostFilesHave)
{
    const std::pair<std::vector<double>, int> cases[] { { { 22050 }, 44100 },
                                                        { { 96000 }, 48000 },
                                                        { { 88200 }, 44100 },
                                                        { { 32000, 44100 }, 44100 },
                                                        { {}, 44100 } };
    for (const auto& [rates, expected] : cases)
    {
        std::vector<LogicMediaFile> files;
        for (const auto rate : rates)
            files.push_back ({ .sampleRate = rate });
        EXPECT_EQ (chooseProjectSampleRate (files), expected);
    }
}
