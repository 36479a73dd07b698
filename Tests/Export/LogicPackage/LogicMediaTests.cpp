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
    const auto placed = prepareLogicMedia ({ makeMedia (sources.file ("a/kick.wav")),
                                             makeMedia (sources.file ("b/Kick.WAV")),
                                             makeMedia (sources.file ("bass.flac")),
                                             makeMedia (sources.file ("pad.wav"), 48000),
                                             makeUnfinishedWav (sources.file ("voice.wav")) },
                                           project.folder,
                                           44100,
                                           {});

    const std::pair<juce::String, int> expected[] { { "kick.wav", 16 },
                                                    { "Kick 2.WAV", 16 },
                                                    { "bass.wav", 32 },
                                                    { "pad.wav", 32 },
                                                    { "voice.wav", 32 } };
    ASSERT_EQ (placed.size(), std::size (expected));
    for (size_t i = 0; i < placed.size(); ++i)
    {
        const auto& [name, bits] = expected[i];
        EXPECT_EQ (placed[i].fileName, name);
        EXPECT_EQ (placed[i].bits, bits);
        EXPECT_EQ (placed[i].container, "WAV");
        EXPECT_EQ (placed[i].sampleRate, 44100);
        EXPECT_EQ (placed[i].length, 4410);
    }
    EXPECT_TRUE (project.file ("kick.wav").hasIdenticalContentTo (sources.file ("a/kick.wav")));
}

TEST (LogicMedia, ACancelledCopyLeavesNoFile)
{
    TemporaryFolder sources;
    TemporaryFolder project;
    const auto cancel = std::make_shared<std::atomic<bool>> (true);
    const auto placed = prepareLogicMedia ({ makeMedia (sources.file ("kick.wav")) }, project.folder, 44100, cancel);
    EXPECT_EQ (placed.front().fileName, "");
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
