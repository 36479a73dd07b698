#pragma once

#include "Planner/PlanContext.h"
#include "Planner/PlannerInput.h"

#include <cstdint>
#include <vector>

namespace tarnik
{

/** Sorts the tracks by role. Tracks of any other role are in no list. */
RoleIndex addRoleIndex (const PlannerInput& input);

/** The harmonic tracks, then the vocals. */
std::vector<std::uint64_t> melodicTracks (const RoleIndex& roles);

} // namespace tarnik
