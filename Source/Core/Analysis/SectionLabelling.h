#pragma once

#include "Analysis/SectionRecords.h"
#include "Words/Vocabulary.h"

#include <span>
#include <vector>

namespace tarnik::sections
{

/** Measures the sections and names each in the words of a vocabulary.
    @param starts first bars of all sections but the first
*/
std::vector<SectionRecord>
    labelSections (std::span<const FeatureRecord> bars, const std::vector<int>& starts, Vocabulary vocabulary);

/** Measures the bars from the one to the other, both inclusive and counted from 1. */
SectionFeatures sectionFeatures (std::span<const FeatureRecord> bars, int startBar, int endBar);

} // namespace tarnik::sections
