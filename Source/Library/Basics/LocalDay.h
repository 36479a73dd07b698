#pragma once

#include <JuceHeader.h>

/** Midnight at the beginning of a time's day, in local time. */
inline juce::Time startOfLocalDay (juce::Time time)
{
    return { time.getYear(), time.getMonth(), time.getDayOfMonth(), 0, 0 };
}
