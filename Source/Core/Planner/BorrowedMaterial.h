#pragma once

#include "Planner/Lane.h"
#include "Planner/PlanContext.h"
#include "Planner/PlanTrack.h"

namespace tarnik
{

/** Fills the bars from the first to the last in which a track is silent or only rings out with its loudest passage of that
    length.

    Returns how many bars it has filled.
*/
int borrowMaterial (const PlanTrack& track, Lane& lane, int firstBar, int lastBar, const PlanContext& context);

} // namespace tarnik
