#pragma once

#include "Planner/BreakdownDepth.h"

#include <JuceHeader.h>

// What the user chooses in the side panel or on the command line.

/** The depth of breakdowns with a number. Numbers that there aren't mean the deepest. */
tarnik::BreakdownDepth breakdownDepthFromChoice (int choice);

/** How far sections are thinned, from 0 for "off" to 3 for "strong"; -1 for any other word. */
int parseSectionThinning (const juce::String& word);

/** The word for that level. */
juce::String sectionThinningWord (int level);
