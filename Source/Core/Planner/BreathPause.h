#pragma once

#include "Planner/BuildState.h"
#include "Planner/PlanContext.h"
#include "Planner/PlannerInput.h"

#include <vector>

namespace tarnik
{

/** Gives each track that plays for very long without a pause eight silent bars in the middle of that run.

    Something always plays on, and no drop is without its bass, its drums or its harmony.
*/
void addBreathPause (const PlannerInput& input,
                     const std::vector<FittedSection>& sections,
                     const PlanContext& context,
                     BuildState& state);

} // namespace tarnik
