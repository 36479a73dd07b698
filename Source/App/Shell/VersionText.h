#pragma once

#include <JuceHeader.h>

/** The version that people speak of, such as "1.0.3". */
juce::String applicationVersion();

juce::String sourceRevision();
juce::String buildDate(); ///< such as "2026-12-20"

/** The version with the source revision and the day of the build, which name one build exactly. */
juce::String versionText();
