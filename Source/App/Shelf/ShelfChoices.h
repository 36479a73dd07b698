#pragma once

#include <JuceHeader.h>

// What the user chooses in the side panel or on the command line.

/** The depth of breakdowns: 1 keeps the percussion, 2 only loses the kick; anything else is 0, the deepest. */
int breakdownDepthFromChoice (int choice);

/** How far sections are thinned, from 0 for "off" to 3 for "strong"; -1 for any other word. */
int parseSectionThinning (const juce::String& word);

/** The word for that level. */
juce::String sectionThinningWord (int level);
