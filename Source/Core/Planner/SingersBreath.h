#pragma once

#include "Planner/ArrangementVersion.h"
#include "Planner/PlanContext.h"
#include "Planner/PlanTrack.h"

#include <optional>
#include <vector>

/** Singers enter and leave between their lines, which rarely begin and end on a bar line. */
namespace tarnik
{

/** How far from the beginning of a source bar a singer has ended one line and not yet begun the next, in bars: in the longest
    pause within a bar before or after it. Nothing for whoever sings all that time, and for other tracks.

    @param barsAfter 0 where the version ends
*/
std::optional<double> findBreath (const PlanTrack& track, int sourceBar, const PlanContext& context, int barsAfter = 1);

/** Finds where singers enter and leave beside the bar line. */
std::vector<VersionBreath>
    collectBreaths (const std::vector<PlanTrack>& tracks, const std::vector<Lane>& lanes, const PlanContext& context);

} // namespace tarnik
