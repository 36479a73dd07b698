#pragma once

#include "Planner/BuildState.h"
#include "Planner/PlanContext.h"
#include "Planner/PlannerInput.h"

#include <vector>

namespace tarnik
{

/** Decides which tracks play in each section, by the section's energy and the tracks' priorities.

    It acts for loops and where the user wants sections thinned; other material plays as it is.
*/
void layoutSections (const PlannerInput& input,
                     const std::vector<FittedSection>& sections,
                     const std::vector<double>& priorities,
                     const RoleIndex& roles,
                     const PlanContext& context,
                     const LaneOptions& options,
                     std::vector<Lane>& lanes,
                     std::vector<ProposalNote>& notes);

} // namespace tarnik
