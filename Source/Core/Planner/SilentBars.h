#pragma once

#include "Planner/BuildState.h"
#include "Planner/PlanContext.h"
#include "Planner/PlanTrack.h"

#include <vector>

namespace tarnik
{

/** Lets tracks play their own material in the bars of a range in which nothing can be heard.

    Each gap gets the track that plays through it longest, among equals the most important one. Kicks play only where no
    other track has material, so that breakdowns stay breakdowns.
*/
void fillSilentBars (const std::vector<PlanTrack>& tracks,
                     const std::vector<double>& priorities,
                     const BarRange& range,
                     const PlanContext& context,
                     std::vector<Lane>& lanes);

} // namespace tarnik
