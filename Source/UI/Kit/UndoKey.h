#pragma once

#include <JuceHeader.h>

/** Ctrl+Z, unless a text is being typed: that has a way back of its own. */
bool asksForUndo (const juce::KeyPress& key);
