#pragma once

#include <JuceHeader.h>

/** The paragraphs of a text, split at its line breaks. A break at the very end adds two empty ones. */
juce::StringArray splitParagraphs (const juce::String& text);

/** Draws a text in the current colour from the top of the area, each paragraph wrapped to the area's width. Nothing is
    cut at its bottom: `measureParagraphs` gives the height that the text needs. */
void drawParagraphs (juce::Graphics& g, const juce::Font& font, const juce::String& text, juce::Rectangle<int> area);

int measureParagraphs (const juce::Font& font, const juce::String& text, int width);
