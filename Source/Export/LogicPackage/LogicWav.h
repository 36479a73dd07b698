#pragma once

#include "Basics/CancelFlag.h"

#include <JuceHeader.h>

/** Writes an audio file as a WAV file of 32-bit floats at another sample rate. Returns false, and leaves no file behind,
    when that fails or is cancelled. */
bool convertToLogicWav (const juce::File& source, int sampleRate, const juce::File& target, const CancelFlag& cancel);
