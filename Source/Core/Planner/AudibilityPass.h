#pragma once

#include "Planner/BuildState.h"
#include "Planner/PlanContext.h"
#include "Planner/PlannerInput.h"

#include <vector>

namespace tarnik
{

/** Makes sure that breakdowns can be heard, by two tracks where the material allows it, and notes where they can't. */
void noteSingleTrackBreakdown (const PlannerInput& input,
                               const std::vector<FittedSection>& sections,
                               const PlanContext& context,
                               BuildState& state);

} // namespace tarnik
