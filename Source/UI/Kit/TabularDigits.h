#pragma once

#include <JuceHeader.h>

// Texts in which every digit takes the width of the font's widest digit, so that a running clock or a changing number
// doesn't make the text jitter.

float widestDigitWidth (const juce::Font& font);

/** Adds the text to the glyphs as one line that starts at the origin, and returns its width. */
float layoutTabularText (juce::GlyphArrangement& glyphs, const juce::Font& font, const juce::String& text);

float getTabularTextWidth (const juce::Font& font, const juce::String& text);

/** Draws one line in the current colour, placed by the justification; it is neither cut nor shortened. */
void drawTabularText (juce::Graphics& g,
                      const juce::Font& font,
                      const juce::String& text,
                      juce::Rectangle<int> area,
                      juce::Justification justification = juce::Justification::centredLeft);

void drawTabularTextAt (juce::Graphics& g, const juce::Font& font, const juce::String& text, float x, float baselineY);
