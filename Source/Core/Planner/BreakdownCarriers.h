#pragma once

#include "Planner/BuildState.h"
#include "Planner/PlanContext.h"
#include "Planner/PlannerInput.h"

#include <vector>

/** The tracks that a breakdown leaves playing. Its bars are already in the state. */
namespace tarnik
{

/** Whether the material that a track has in these bars can carry the breakdown: it plays out in half of them or more. */
bool carriesAlready (const PlanTrack& track, const PlanContext& context, const BuildState& state);

/** Lets the dice choose one or two melodic tracks; without any, a hi-hat that plays there has to do. */
void chooseCarriers (const PlannerInput& input, const RoleIndex& roles, const PlanContext& context, BuildState& state);

/** Plays the melodic carriers through the breakdown, with a passage from elsewhere where they have nothing of their own.

    @param startGains what each track played in the first bar before the breakdown was cleared
*/
void playCarriers (const PlannerInput& input,
                   const PlanContext& context,
                   double typicalLevel,
                   const std::vector<float>& startGains,
                   BuildState& state);

} // namespace tarnik
