#pragma once

#include "Planner/FittedSection.h"

#include <vector>

namespace tarnik
{

/** Moves the beginnings of drops to where the loops begin anew, which go round from bar 1 on: the melody would otherwise come in
    in its middle. Every section keeps at least one phrase, and drops half their length.
*/
void startDropsWithLoops (std::vector<FittedSection>& sections, int loopBars);

} // namespace tarnik
