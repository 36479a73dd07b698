#pragma once

#include <JuceHeader.h>

/** The version that people speak of, such as "1.0.3". */
juce::String applicationVersion();

// The commit that the program was built from.
juce::String sourceRevision();
juce::String sourceDate(); ///< such as "2026-12-20"

/** The version with source revision and date, which name one build exactly. */
juce::String versionText();
