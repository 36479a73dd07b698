#include "LogicPackage/LogicWav.h"

#include "Support/TemporaryFolder.h"
#include "Support/WavFile.h"

#include <gtest/gtest.h>

/** Returns how far a file differs from a signal at most, without its first and last samples. */
static float largestDifference (const juce::File& file, const juce::AudioBuffer<float>& expected)
{
    constexpr int margin = 600;

    const std::unique_ptr<juce::AudioFormatReader> reader (
        juce::WavAudioFormat().createReaderFor (file.createInputStream().release(), true));
    EXPECT_EQ (reader->lengthInSamples, expected.getNumSamples());
    EXPECT_TRUE (reader->usesFloatingPointData);

    juce::AudioBuffer<float> audio (expected.getNumChannels(), expected.getNumSamples());
    reader->read (&audio, 0, audio.getNumSamples(), 0, true, true);
    for (int channel = 0; channel < audio.getNumChannels(); ++channel)
        audio.addFrom (channel, 0, expected, channel, 0, audio.getNumSamples(), -1);
    return audio.getMagnitude (margin, audio.getNumSamples() - 2 * margin);
}

TEST (LogicWav, SoundsTheSameAtAnotherRate)
{
    TemporaryFolder folder;
    for (const auto& [from, to] : { std::pair { 48000, 44100 }, { 44100, 48000 }, { 96000, 48000 }, { 8000, 44100 } })
    {
        SCOPED_TRACE (from);
        const auto source = folder.file ("source.wav");
        writeWav (source, makeTone (1000, 0.5f, from, 1), from);
        ASSERT_TRUE (convertToLogicWav (source, to, folder.file ("target.wav"), {}));
        EXPECT_LT (largestDifference (folder.file ("target.wav"), makeTone (1000, 0.5f, to, 1)), 0.0002f);
    }
}

TEST (LogicWav, WhatTheNewRateCantHoldIsSilent)
{
    TemporaryFolder folder;
    writeWav (folder.file ("source.wav"), makeTone (30000, 0.5f, 96000, 1), 96000);
    ASSERT_TRUE (convertToLogicWav (folder.file ("source.wav"), 44100, folder.file ("target.wav"), {}));
    EXPECT_LT (largestDifference (folder.file ("target.wav"), makeTone (0, 0, 44100, 1)), 0.0002f);
}

TEST (LogicWav, LeavesNoFileWhenCancelled)
{
    TemporaryFolder folder;
    writeWav (folder.file ("source.wav"), makeTone (1000, 0.5f, 48000, 1), 48000);
    for (const auto rate : { 44100, 48000 })
    {
        EXPECT_FALSE (convertToLogicWav (folder.file ("source.wav"),
                                         rate,
                                         folder.file ("target.wav"),
                                         std::make_shared<std::atomic<bool>> (true)));
        EXPECT_FALSE (folder.file ("target.wav").exists());
    }
}
