#pragma once

#include <JuceHeader.h>

/** How an export ended, as the user hears of it. */
struct ExportOutcome
{
    juce::String title; ///< empty when there is nothing to say
    juce::String message;
    bool isProblem = false;
    juce::File file; ///< what can be shown in its folder; no file when nothing was written
};
