#pragma once

#include <JuceHeader.h>

/** The version that people speak of, such as "1.0.3". */
juce::String applicationVersion();

/** The version with the source revision and the day of the build, which name one build exactly. */
juce::String versionText();
