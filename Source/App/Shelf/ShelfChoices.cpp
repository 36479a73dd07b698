#include "Shelf/ShelfChoices.h"

static const juce::StringArray thinningWords { "off", "light", "medium", "strong" };

int parseSectionThinning (const juce::String& word) { return thinningWords.indexOf (word.trim(), true); }

juce::String sectionThinningWord (int level)
{
    return thinningWords[juce::isPositiveAndBelow (level, thinningWords.size()) ? level : 2];
}
