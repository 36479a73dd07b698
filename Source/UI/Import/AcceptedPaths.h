#pragma once

#include <JuceHeader.h>

/** Those of the dragged or dropped paths that can be loaded: files by their extension, and folders when such a file lies directly
    inside them and isn't hidden. A folder that the user may not read counts too, and so does all on a drive that keeps silent:
    the load tells what is wrong with them. */
juce::StringArray acceptedPaths (const juce::StringArray& paths);
