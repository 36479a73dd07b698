#include "Planner/OutroThinning.h"

namespace tarnik
{

int outroStartBar (const std::vector<FittedSection>&, const StructureTriggers&, bool, int) { return 0; }

void thinOutro (const PlannerInput&, const RoleIndex&, const PlanContext&, BuildState&) {}

} // namespace tarnik
