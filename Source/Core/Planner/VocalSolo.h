#pragma once

#include "Planner/BuildState.h"
#include "Planner/PlannerInput.h"

#include <vector>

namespace tarnik
{

/** Silences the vocals in solo sections, which belong to the instruments, unless nothing else can be heard there. */
void keepVocalsInSolo (const PlannerInput& input, const std::vector<FittedSection>& sections, BuildState& state);

} // namespace tarnik
