#pragma once

#include "Templates/TemplateEntry.h"

// What the template editor says about a template.

/** "one bar" or "16 bars". */
juce::String barsText (int bars);

/** Two texts with a dot between them; the second alone when there is no first. */
juce::String joinWithDot (const juce::String& first, const juce::String& second);

/** Its length, its number of sections and where it comes from. */
juce::String templateSubtitle (const QvxTemplateEntry& entry);

/** Which of its numbers were measured in music. */
juce::String templateMeasurements (const QvxTemplateEntry& entry);
