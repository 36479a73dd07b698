#include "Planner/BreakdownBuilder.h"

namespace tarnik
{

void buildBreakdown (const PlannerInput&,
                     const std::vector<FittedSection>&,
                     const RoleIndex&,
                     const PlanContext&,
                     bool,
                     double,
                     BuildState&)
{
}

} // namespace tarnik
