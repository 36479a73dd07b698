#pragma once

#include "Planner/BuildState.h"
#include "Planner/PlanContext.h"
#include "Planner/PlannerInput.h"

#include <vector>

namespace tarnik
{

/** Turns one breakdown section into a real breakdown, where almost everything falls silent before the next drop.

    It does so when the kick never pauses or the user asks for a rebuild, and leaves what it chose in the state.
*/
void buildBreakdown (const PlannerInput& input,
                     const std::vector<FittedSection>& sections,
                     const RoleIndex& roles,
                     const PlanContext& context,
                     bool rebuild,
                     double typicalLevel,
                     BuildState& state);

} // namespace tarnik
