#pragma once

#include "Analysis/SectionSummary.h"
#include "Findings/AssessedTrack.h"
#include "Findings/ComparisonRecords.h"

#include <cstdint>
#include <span>
#include <vector>

namespace tarnik
{

/** Compares every section with the next one. */
std::vector<AdjacentComparison> compareAdjacentSections (std::span<const AssessedTrack> tracks,
                                                         std::span<const SectionSummary> sections,
                                                         std::uint64_t barCount);

/** Compares every section that repeats a label with the first one of that label; equal labels stand together. */
std::vector<RepeatedComparison> compareRepeatedSections (std::span<const AssessedTrack> tracks,
                                                         std::span<const SectionSummary> sections,
                                                         std::uint64_t barCount);

} // namespace tarnik
