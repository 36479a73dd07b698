#pragma once

#include <JuceHeader.h>

// The course of a section's energy, 0 flat, 1 rising and 2 falling, as the word that the library stores.

/** The word for a course. Numbers that there aren't mean flat. */
juce::String shapeWord (int shape);

/** The course that a word stands for. Words that there aren't mean flat. */
int shapeOfWord (const juce::String& word);
