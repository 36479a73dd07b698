#include "Planner/KickDrop.h"

namespace tarnik
{

int dropKickBeforeDrops (const PlannerInput&, const RoleIndex&, const PlanContext&, BuildState&) { return 0; }

} // namespace tarnik
