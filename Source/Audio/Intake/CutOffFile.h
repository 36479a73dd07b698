#pragma once

#include <JuceHeader.h>

/** Tells whether a file lacks much of the sound that its header announces: it is still being copied, or that has broken off.
    @param samples how many of them can be read
*/
bool isCutOff (const juce::File& file, juce::int64 samples);
