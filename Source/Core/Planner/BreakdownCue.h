#pragma once

#include "Planner/BuildState.h"
#include "Planner/PlanContext.h"
#include "Planner/PlannerInput.h"

#include <vector>

/** The track that leads from the breakdown into the drop. */
namespace tarnik
{

/** Four bars of the material that rise into the drop. */
struct BreakdownCue
{
    int track = -1; ///< -1 when no track rises
    int sourceStart = 0; ///< first of the four bars
};

/** Looks for the steepest rise among the tracks that don't carry the breakdown. The dice choose the passage of each. */
BreakdownCue chooseCue (const std::vector<PlanTrack>& tracks, const PlanContext& context, const BuildState& state);

/** Plays the cue in the last four bars of the breakdown. */
void playCue (const PlannerInput& input,
              const BreakdownCue& cue,
              const PlanContext& context,
              double typicalLevel,
              BuildState& state);

} // namespace tarnik
