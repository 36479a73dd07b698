#pragma once

#include "Planner/BuildState.h"
#include "Planner/PlanContext.h"
#include "Planner/PlannerInput.h"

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

} // namespace tarnik
