#pragma once

#include "Gestures/GesturePlanInput.h"
#include "Gestures/Gestures.h"

#include <cstdint>
#include <string>
#include <vector>

namespace tarnik::gestures
{

/** Gives a sweep a lane for every track that plays under it. The filter goes easy on the main melody.

    @returns whether there is such a melody to carry the sweep; a note tells of it when there is none
*/
bool chooseSweepLanes (const GesturePlanInput& input,
                       FilterSweep& sweep,
                       std::uint64_t seed,
                       std::vector<std::string>& notes);

} // namespace tarnik::gestures
