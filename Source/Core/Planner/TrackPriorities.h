#pragma once

#include "Planner/PlanContext.h"
#include "Planner/PlannerInput.h"

#include <cstdint>
#include <vector>

namespace tarnik
{

/** How soon each track drops out as a section gets quieter: a track plays where the energy is at least its number.

    Each role has its place, from the kick at 25 to effects at 85, and its tracks follow one another from there. All voices that
    lead share one.
*/
std::vector<double> trackPriorities (const PlannerInput& input, const RoleIndex& roles, const LaneOptions& options);

/** The tracks with the most important first. */
std::vector<std::uint64_t> sortedByPriority (std::vector<std::uint64_t> tracks, const std::vector<double>& priorities);

/** All tracks with the most important first. */
std::vector<std::uint64_t> allByPriority (const std::vector<double>& priorities);

} // namespace tarnik
