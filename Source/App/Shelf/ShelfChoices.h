#pragma once

#include <JuceHeader.h>

/** How far sections are thinned, from 0 for "off" to 3 for "strong"; -1 for any other word. */
int parseSectionThinning (const juce::String& word);

/** The word for that level. */
juce::String sectionThinningWord (int level);
