#pragma once

#include "Planner/BuildState.h"
#include "Planner/PlanContext.h"
#include "Planner/PlannerInput.h"

namespace tarnik
{

/** Gives each track that plays for very long without a pause eight silent bars in the middle of that run. */
void addBreathPause (const PlannerInput& input, const PlanContext& context, BuildState& state);

} // namespace tarnik
