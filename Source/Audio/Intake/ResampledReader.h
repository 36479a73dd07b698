#pragma once

#include <JuceHeader.h>

/** Lets an audio file be read as if it had another sample rate. Returns the reader itself where it has that rate already. */
std::unique_ptr<juce::AudioFormatReader> readAtSampleRate (std::unique_ptr<juce::AudioFormatReader> reader,
                                                           double sampleRate);
