#pragma once

#include "Planner/FittedSection.h"
#include "Planner/Lane.h"
#include "Planner/PlanContext.h"
#include "Planner/PlannerInput.h"

#include <vector>

namespace tarnik
{

/** The lanes that a build begins with: every track plays its own material, and loops go round. */
std::vector<Lane> initialLanes (const PlannerInput& input, const PlanContext& context);

/** Notes in each section which roles can be heard in it. */
void sectionRoles (const PlannerInput& input, const std::vector<Lane>& lanes, std::vector<FittedSection>& sections);

} // namespace tarnik
