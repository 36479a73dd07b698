#pragma once

#include <string>

namespace tarnik
{

/** What keeps playing in a built breakdown. Sessions store the numbers, and the side panel offers them in this order. */
enum class BreakdownDepth
{
    onlyCarriers = 0, ///< the tracks that carry it
    withPercussion = 1, ///< these and the percussion, at half volume
    withoutKick = 2 ///< everything but the kick
};

/** The word for a depth in logs and in comparisons of versions. */
inline std::string breakdownDepthKey (BreakdownDepth depth)
{
    if (depth == BreakdownDepth::withPercussion)
        return "percussion";

    return depth == BreakdownDepth::withoutKick ? "ohnekick" : "traeger";
}

} // namespace tarnik
