#pragma once

#include <JuceHeader.h>

/** Writes a WAV file, making the folders on the way, and returns its path. With 32 bits it holds floats. */
juce::String writeWav (const juce::File& file, const juce::AudioBuffer<float>& audio, double sampleRate, int bits = 32);

/** A tone on both channels of a stereo buffer. */
juce::AudioBuffer<float> makeTone (double frequency, float level, double sampleRate, double seconds);
