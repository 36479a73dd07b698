#pragma once

#include <JuceHeader.h>

/** Hears how much of an export is done, of how much, and the name of what was worked on. */
using ExportProgress = std::function<void (int done, int total, const juce::String& name)>;
