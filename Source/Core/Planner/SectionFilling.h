#pragma once

#include "Planner/BuildState.h"
#include "Planner/PlanContext.h"
#include "Planner/PlannerInput.h"

#include <cstdint>
#include <vector>

namespace tarnik
{

/** Fills sections that are thinner than the template wants them with material from other places of the tracks. */
void fillThinSections (const PlannerInput& input,
                       const std::vector<FittedSection>& sections,
                       const std::vector<double>& priorities,
                       const LaneOptions& options,
                       const PlanContext& context,
                       std::vector<Lane>& lanes,
                       std::vector<ProposalNote>& notes);

/** Lets one track play from the first to the last bar, a melodic one if possible.

    Returns its number, or the number of tracks when none has material for it.
*/
std::uint64_t rescueSilentSection (const PlannerInput& input,
                                   const std::vector<double>& priorities,
                                   const FillFlags& fills,
                                   std::vector<Lane>& lanes,
                                   int firstBar,
                                   int lastBar,
                                   const PlanContext& context);

} // namespace tarnik
