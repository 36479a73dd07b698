#include "Intake/ResampledReader.h"

#include "Intake/AudioReader.h"
#include "Support/TemporaryFolder.h"
#include "Support/WavFile.h"

#include <gtest/gtest.h>

TEST (ResampledReader, SoundsFromItsFirstSampleToItsLast)
{
    const TemporaryFolder folder;
    juce::AudioBuffer<float> loop (1, 4801);
    juce::FloatVectorOperations::fill (loop.getWritePointer (0), 0.5f, loop.getNumSamples());
    writeWav (folder.file ("loop.wav"), loop, 48000);

    const auto reader = readAtSampleRate (openAudioReader (folder.file ("loop.wav")), 44100);
    juce::AudioBuffer<float> audio (1, static_cast<int> (reader->lengthInSamples));
    ASSERT_TRUE (reader->read (&audio, 0, audio.getNumSamples(), 0, true, true));
    const auto levels = audio.findMinMax (0, 0, audio.getNumSamples());
    EXPECT_NEAR (levels.getStart(), 0.5, 0.001);
    EXPECT_NEAR (levels.getEnd(), 0.5, 0.001);
}
