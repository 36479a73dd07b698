#pragma once

#include "Planner/BuildState.h"
#include "Planner/PlanContext.h"
#include "Planner/PlannerInput.h"

namespace tarnik
{

/** Silences the kick in the bar before the least prepared drop. Returns that bar, or 0 when nothing changed. */
int dropKickBeforeDrops (const PlannerInput& input,
                         const RoleIndex& roles,
                         const PlanContext& context,
                         BuildState& state);

} // namespace tarnik
