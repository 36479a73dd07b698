#pragma once

#include "Planner/BuildState.h"
#include "Planner/PlanContext.h"
#include "Planner/PlannerInput.h"

#include <vector>

namespace tarnik
{

/** Gives each track that plays for very long without a pause eight silent bars in the middle of that run.

    Basses and drums play through the drops. At least half of the tracks that carry a bar play on.
*/
void addBreathPause (const PlannerInput& input,
                     const std::vector<FittedSection>& sections,
                     const PlanContext& context,
                     BuildState& state);

} // namespace tarnik
