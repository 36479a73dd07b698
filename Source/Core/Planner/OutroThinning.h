#pragma once

#include "Planner/BuildState.h"
#include "Planner/PlanContext.h"
#include "Planner/PlannerInput.h"

#include <vector>

namespace tarnik
{

/** The first bar of the outro that is to thin out in stages; 0 when the ending stays as it is. */
int outroStartBar (const std::vector<FittedSection>& sections,
                   const StructureTriggers& triggers,
                   bool rebuild,
                   int targetBars);

/** Empties the outro in three stages of eight bars, from the melody to the bass. It never ends in silence: where the rhythm ends
    early, it stays as it is.
*/
void thinOutro (const PlannerInput& input, const RoleIndex& roles, const PlanContext& context, BuildState& state);

} // namespace tarnik
