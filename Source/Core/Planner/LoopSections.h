#pragma once

#include "Planner/FittedSection.h"

#include <vector>

namespace tarnik
{

/** Moves the borders of a version's sections so that they begin where the loops do, which go round from bar 1 on.

    Drops always do where the length allows it, other sections where a phrase more or less is enough. Every section keeps at
    least one phrase, and the version its length.
*/
void startSectionsWithLoops (std::vector<FittedSection>& sections, int loopBars);

} // namespace tarnik
