#pragma once

#include "Planner/BuildState.h"
#include "Planner/PlanContext.h"
#include "Planner/PlannerInput.h"

#include <vector>

namespace tarnik
{

/** Announces up to three weakly prepared changes of section with a short hit in the bar before them. */
void announceSectionChanges (const PlannerInput& input,
                             const std::vector<FittedSection>& sections,
                             const PlanContext& context,
                             const FillFlags& fills,
                             BuildState& state);

} // namespace tarnik
