#include "Gestures/DropBars.h"

#include <algorithm>
#include <cmath>

namespace tarnik::gestures
{

/** The nearest bar; halves go to the even one. */
static int nearestBar (double position) { return static_cast<int> (std::lrint (position)); }

int dropBarOf (const RollPiece& piece, const std::vector<RollLevel>& rollLevels)
{
    const auto end = piece.at + piece.length;
    const auto leadsInto = [end] (const RollLevel& level) { return level.drop_bar >= end; };
    const auto drop = std::ranges::find_if (rollLevels, leadsInto);

    return drop != rollLevels.end() ? drop->drop_bar : nearestBar (end);
}

int dropBarOf (const FilterSweep& sweep) { return nearestBar (sweep.at + sweep.length); }

} // namespace tarnik::gestures
