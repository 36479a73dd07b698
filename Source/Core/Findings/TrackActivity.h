#pragma once

#include "Findings/AssessedTrack.h"
#include "Findings/ComparisonRecords.h"

#include <cstdint>
#include <span>
#include <string>
#include <vector>

/** Which tracks play where, and how much each of them counts when sections are compared. */
namespace tarnik
{

/** The levels of all tracks in each bar of a stretch. */
using SectionRows = std::vector<std::vector<double>>;

/** How much a role shapes the impression of a section; NaN for an unknown role. */
double roleWeight (const std::string& role);

/** The weight of each track. Tracks of one role share its weight, and one that always plays tells sections apart
    less than one that plays now and then.
*/
std::vector<double> trackWeightsForChecks (std::span<const AssessedTrack> tracks, std::uint64_t barCount);

/** Whether a track plays anywhere in the stretch. */
bool playsWithin (const AssessedTrack& track, int startBar, std::uint64_t bars);

/** The levels of the stretch; NaN where a track has none. */
SectionRows sectionRows (std::span<const AssessedTrack> tracks, int startBar, std::uint64_t bars);

/** Compares two equally long stretches bar by bar. */
ActivitySimilarity activitySimilarity (const SectionRows& a, const SectionRows& b, std::span<const double> weights);

} // namespace tarnik
