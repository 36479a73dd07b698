#pragma once

#include "Planner/BuildState.h"
#include "Planner/PlanContext.h"
#include "Planner/PlannerInput.h"

#include <vector>

namespace tarnik
{

/** Silences the kick in the bar before the least prepared drop of the version. Returns that bar, or 0 when nothing changed. */
int dropKickBeforeDrops (const PlannerInput& input,
                         const std::vector<FittedSection>& sections,
                         const RoleIndex& roles,
                         const PlanContext& context,
                         BuildState& state);

} // namespace tarnik
