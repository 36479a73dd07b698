#pragma once

#include "Planner/ArrangementVersion.h"

#include <JuceHeader.h>

/** The titles of a version's notes as one text, which the import assistant shows beside the choice of a template.

    @param rebuild            all rules ran, not only those that mend problems; the text then says when that made no
                              difference
    @param breakdownWasAsked  the findings ask for a breakdown
    @param outroWasAsked      the findings ask for an outro
*/
juce::String versionNoteText (const tarnik::ArrangementVersion& version,
                              bool rebuild,
                              bool breakdownWasAsked,
                              bool outroWasAsked);
