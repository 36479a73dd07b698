#pragma once

#include "Findings/StructureAssessment.h"
#include "Kit/ViewRecords.h"

/** The findings in the language of the interface; none before the structure was assessed. */
std::vector<FindingRow> findingRows (const tarnik::StructureAssessment& structure, int bars);

/** A piece of a text in the language of the interface. */
juce::String renderTranslatedNode (const tarnik::MessageNode& node);
