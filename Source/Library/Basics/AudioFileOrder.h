#pragma once

#include <JuceHeader.h>

/** Whether one file of a folder is listed before another: by name, with numbers in names compared by their value. */
inline bool audioFileOrder (const juce::File& first, const juce::File& second)
{
    return first.getFileName().compareNatural (second.getFileName(), true) < 0;
}
