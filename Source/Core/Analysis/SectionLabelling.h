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

} // namespace tarnik::sections
