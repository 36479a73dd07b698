#pragma once

#include "Planner/BuildState.h"
#include "Planner/PlanContext.h"
#include "Planner/PlannerInput.h"

namespace tarnik
{

/** Thins the breakdowns that the material has itself: kick and drums fall silent; at level 2 the percussion plays at
    half volume.
*/
void thinBreakdowns (const PlannerInput& input,
                     const RoleIndex& roles,
                     const PlanContext& context,
                     int level,
                     BuildState& state);

} // namespace tarnik
