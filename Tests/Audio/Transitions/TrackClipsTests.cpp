#include "Transitions/TrackClips.h"

#include "Support/TemporaryFolder.h"
#include "Support/WavFile.h"

#include <gtest/gtest.h>

using tarnik::gestures::Gestures;

/** Bars of 400 samples at 8000 Hz, so that a fade takes 40 samples. */
static const ClipTiming timing { 400, 0, 100, 8000 };

TEST (TrackClips, AreAddedWithFadesAndCutWhereASignalEnds)
{
    const std::vector<float> source (1000, 1.0f);
    std::vector<float> target (900);
    Gestures gestures;
    gestures.pieces = {
        { 0, 1, 1, 0.5, 0.5f }, // samples 0 to 199
        { 0, 1.25, 2, 0.5, 0.5f }, // 100 to 299, partly over the first one
        { 0, 3, 1, 1, 1 }, // from 800 on, but the target ends at 900
        { 0, 1, 3.25, 1, 1 }, // its material lies behind the end
        { 0, 0.5, 1, 1, 1 }, // starts before the target
        { 1, 1, 1, 1, 1 }, // belongs to another track
    };

    EXPECT_EQ (addTrackClipsMono (gestures, 0, source, timing, target), 3);

    const std::pair<std::size_t, float> expected[] = { { 0, 0.5f / 40 }, { 39, 0.5f },     { 150, 1 },
                                                       { 199, 0.5125f }, { 299, 0.0125f }, { 300, 0 },
                                                       { 800, 0.025f },  { 859, 1 },       { 899, 0.025f } };
    for (const auto& [sample, value] : expected)
        EXPECT_NEAR (target[sample], value, 1e-6) << sample;
}

TEST (TrackClips, FillAllChannelsFromAFile)
{
    const TemporaryFolder folder;
    Gestures gestures;
    gestures.pieces = { { 0, 1, 1, 12.5, 1 } }; // 5000 samples, of which 4096 are read at once

    for (const auto fileChannels : { 1, 2 })
    {
        juce::AudioBuffer<float> audio (fileChannels, 6000);
        for (int channel = 0; channel < fileChannels; ++channel)
            juce::FloatVectorOperations::fill (audio.getWritePointer (channel), 0.25f + 0.25f * channel, 6000);
        writeWav (folder.file ("track.wav"), audio, 8000);
        const std::unique_ptr<juce::AudioFormatReader> reader (
            juce::WavAudioFormat().createReaderFor (folder.file ("track.wav").createInputStream().release(), true));

        juce::AudioBuffer<float> target (4, 6000);
        target.clear();
        EXPECT_EQ (renderTrackClips (gestures, 0, *reader, timing, target), 1);

        for (int channel = 0; channel < 4; ++channel)
            for (const auto sample : { 100, 4500 })
                EXPECT_EQ (target.getSample (channel, sample), channel > 0 && fileChannels > 1 ? 0.5f : 0.25f);

        const CancelFlag cancelled = std::make_shared<std::atomic<bool>> (true);
        EXPECT_EQ (renderTrackClips (gestures, 0, *reader, timing, target, cancelled), 0);
    }
}
