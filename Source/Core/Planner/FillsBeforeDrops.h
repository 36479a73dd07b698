#pragma once

#include "Planner/BuildState.h"
#include "Planner/PlanContext.h"
#include "Planner/PlannerInput.h"

#include <vector>

namespace tarnik
{

/** Flags the tracks that are fills; none when the user doesn't want fills moved. */
FillFlags collectFillFlags (const std::vector<PlanTrack>& tracks, bool on);

/** Lets every fill end on the last bar before each drop and silences it everywhere else. */
void moveFillsBeforeDrops (const PlannerInput& input,
                           const std::vector<FittedSection>& sections,
                           const FillFlags& fills,
                           const PlanContext& context,
                           BuildState& state);

} // namespace tarnik
