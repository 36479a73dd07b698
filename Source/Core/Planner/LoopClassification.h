#pragma once

#include "Planner/LoopRecords.h"
#include "Planner/PlannerInput.h"

#include <cstdint>
#include <span>

namespace tarnik
{

/** Finds out what each loop does in the piece, which loops go together and how long their common phrase is. */
LoopClassification classifyLoops (const PlannerInput& input);

/** The number of bars after which a pattern repeats: from 2 up to the whole pattern, which it divides evenly. */
std::uint64_t patternPeriod (std::span<const std::uint8_t> pattern);

} // namespace tarnik
