#pragma once

#include <JuceHeader.h>

/** The fingerprint that names the cache entry of these files: it follows their names, sizes, times and order, not their
    folder. Empty when there are no files or one is missing. */
juce::String trackCacheKeyText (const juce::StringArray& paths);
