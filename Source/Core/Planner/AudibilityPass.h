#pragma once

#include "Planner/BuildState.h"
#include "Planner/PlanContext.h"
#include "Planner/PlannerInput.h"

#include <vector>

namespace tarnik
{

/** Makes sure that breakdowns can be heard, by two tracks where the material allows it. */
void keepBreakdownsAudible (const PlannerInput& input,
                            const std::vector<FittedSection>& sections,
                            const PlanContext& context,
                            BuildState& state);

/** Notes where a breakdown carries only one track, or none. */
void noteSingleTrackBreakdown (const std::vector<PlanTrack>& tracks,
                               const std::vector<FittedSection>& sections,
                               BuildState& state);

} // namespace tarnik
