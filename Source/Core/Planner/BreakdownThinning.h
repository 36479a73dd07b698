#pragma once

#include "Planner/BuildState.h"
#include "Planner/PlanContext.h"
#include "Planner/PlannerInput.h"

#include <vector>

namespace tarnik
{

/** Thins the breakdowns that the material has itself, where they are breakdowns of the version as well: kick and drums
    fall silent; at level 2 the percussion plays at half volume. One that would fall silent altogether stays as it is.
*/
void thinBreakdowns (const PlannerInput& input,
                     const std::vector<FittedSection>& sections,
                     const RoleIndex& roles,
                     const PlanContext& context,
                     int level,
                     BuildState& state);

} // namespace tarnik
