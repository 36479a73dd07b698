#include "Planner/VocalSolo.h"

namespace tarnik
{

void keepVocalsInSolo (const PlannerInput&, const std::vector<FittedSection>&, BuildState&) {}

} // namespace tarnik
