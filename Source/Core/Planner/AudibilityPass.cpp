#include "Planner/AudibilityPass.h"

namespace tarnik
{

void noteSingleTrackBreakdown (const PlannerInput&, const std::vector<FittedSection>&, const PlanContext&, BuildState&)
{
}

} // namespace tarnik
