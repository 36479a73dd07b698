#pragma once

#include <JuceHeader.h>

/** Readies a text field of one line for a panel. Return and Escape go on to the panel. */
void prepareTextField (juce::TextEditor& field, float fontHeight);
