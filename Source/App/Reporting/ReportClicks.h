#pragma once

#include <JuceHeader.h>

/** A press of the left mouse button in a component that nobody sees. */
juce::MouseEvent makeReportClickEvent (juce::Component& component, juce::Point<float> position);

/** Clicks into the middle of a button, with all that a user's click does. */
void clickComponent (juce::Button& button);
