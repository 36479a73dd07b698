#pragma once

#include <JuceHeader.h>

/** The box around one subject in a step of the import assistant; an empty one isn't drawn. */
void drawAssistantCard (juce::Graphics& g, juce::Rectangle<int> card);

inline constexpr int cardLabelHeight = 10;

/** The label above a subject, at the top of the area. */
void drawCardLabel (juce::Graphics& g, juce::Rectangle<int> area, const juce::String& text);

/** Gives a list its full height and the width that the viewport's scroll bar leaves, if it needs one. */
void fitScrolledList (juce::Viewport& viewport, juce::Component& list, int listHeight);
