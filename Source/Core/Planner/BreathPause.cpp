#include "Planner/BreathPause.h"

namespace tarnik
{

void addBreathPause (const PlannerInput&, const PlanContext&, BuildState&) {}

} // namespace tarnik
