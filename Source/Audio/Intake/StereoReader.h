#pragma once

#include "Basics/CancelFlag.h"

#include <JuceHeader.h>

/** Opens an audio file as it is played: what a surround file has beside left and right lies on both of them. Mono files stay mono.
    Returns nothing when the file can't be read. */
std::unique_ptr<juce::AudioFormatReader> openStereoReader (const juce::File& file, const CancelFlag& cancel = {});
