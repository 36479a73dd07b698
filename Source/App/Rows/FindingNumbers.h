#pragma once

#include <JuceHeader.h>

/** Shortens the measured values in the text of a finding: numbers with three decimals or more get two. */
juce::String tidyFindingNumbers (const juce::String& text);
