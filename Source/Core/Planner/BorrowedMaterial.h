#pragma once

#include "Planner/Lane.h"
#include "Planner/PlanContext.h"
#include "Planner/PlanTrack.h"

namespace tarnik
{

/** Fills the silent bars from the first to the last with the track's loudest passage of that length.

    Returns how many bars sound now that didn't before.
*/
int borrowMaterial (const PlanTrack& track, Lane& lane, int firstBar, int lastBar, const PlanContext& context);

} // namespace tarnik
