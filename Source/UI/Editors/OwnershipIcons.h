#pragma once

#include <JuceHeader.h>

// The marks that tell what can be changed from what can't.

/** A padlock in the largest square in the middle of the area, to be filled. */
juce::Path lockIconPath (juce::Rectangle<float> area);

/** A pencil, likewise. */
juce::Path pencilIconPath (juce::Rectangle<float> area);

/** Draws the padlock of something built in, or the pencil of something that is the user's own. */
void drawOwnershipIcon (juce::Graphics& g, bool builtIn, juce::Rectangle<int> area, juce::Colour colour);
