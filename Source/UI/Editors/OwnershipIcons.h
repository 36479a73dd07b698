#pragma once

#include <JuceHeader.h>

/** Draws the padlock of something built in, or the pencil of something that is the user's own. */
void drawOwnershipIcon (juce::Graphics& g, bool builtIn, juce::Rectangle<int> area, juce::Colour colour);
