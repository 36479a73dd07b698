#pragma once

#include "Kit/ViewRecords.h"
#include "Planner/FittedSection.h"
#include "Planner/TemplateRecord.h"
#include "Words/Vocabulary.h"

// Templates laid out at a length. One that can't be brought to that length gives nothing to show.

/** The names of a genre's templates, in the order in which they are offered. */
juce::StringArray builtInTemplateNames (tarnik::Vocabulary vocabulary);

/** The sections as a plan. */
TemplatePlan makeTemplateRows (const tarnik::TemplateRecord& templateRecord, int bars);

/** How loud each bar should be, 0 to 1, in steps from section to section.
    @param handLengths section lengths drawn by hand; empty for those of the template */
std::vector<float> templateEnergyCurve (const tarnik::TemplateRecord& templateRecord,
                                        int bars,
                                        const std::vector<int>& handLengths = {});

/** The same for other programs: here sections that rise or fall do so bar by bar. */
std::vector<float> templateBarEnergies (const tarnik::TemplateRecord& templateRecord, int bars);
