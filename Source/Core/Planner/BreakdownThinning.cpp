#include "Planner/BreakdownThinning.h"

namespace tarnik
{

void thinBreakdowns (const PlannerInput&, const RoleIndex&, const PlanContext&, int, BuildState&) {}

} // namespace tarnik
