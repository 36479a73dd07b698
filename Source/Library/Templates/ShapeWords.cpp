#include "Templates/ShapeWords.h"

juce::String shapeWord (int shape) { return shape == 1 ? "rising" : shape == 2 ? "falling" : "flat"; }

int shapeOfWord (const juce::String& word) { return word == "rising" ? 1 : word == "falling" ? 2 : 0; }
