#pragma once

#include "Planner/BreakdownDepth.h"

#include <cstdint>
#include <string>
#include <vector>

namespace tarnik
{

/** A version in the search for different ones: how to build it again, and what sets it apart. */
struct VersionVariant
{
    std::int64_t seed = 0; ///< seed of the dice
    int targetBars = 0; ///< requested length; 0 = left to the builder
    BreakdownDepth depth {}; ///< what keeps playing in the built breakdown
    int bars = 0; ///< length of the built version
    std::vector<std::string> breakdownTracks; ///< names of the tracks that carry the breakdown
    std::vector<int> activeCounts; ///< tracks that play in each bar
    std::vector<int> markBars; ///< where the breakdown starts or, without one, where tracks pause
};

} // namespace tarnik
