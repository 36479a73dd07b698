#pragma once

#include "Planner/FittedSection.h"
#include "Planner/Lane.h"
#include "Planner/PlannerInput.h"

#include <vector>

namespace tarnik
{

/** Lets the tracks that come in with a section enter one after another.

    The most important one enters with the section, the next a step later, all others two steps later.
    Returns how many tracks enter later.
*/
int staggerEntries (const PlannerInput& input,
                    const std::vector<FittedSection>& sections,
                    int sectionIndex,
                    const std::vector<double>& priorities,
                    int stepBars,
                    std::vector<Lane>& lanes);

} // namespace tarnik
