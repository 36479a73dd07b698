#include "Planner/SectionChange.h"

namespace tarnik
{

void announceSectionChanges (const PlannerInput&,
                             const std::vector<FittedSection>&,
                             const PlanContext&,
                             const FillFlags&,
                             BuildState&)
{
}

} // namespace tarnik
