#pragma once

#include "Findings/Finding.h"
#include "Findings/FindingContext.h"

#include <vector>

namespace tarnik
{

/** Runs every check on an analysed piece and returns what they found, in their fixed order. */
std::vector<Finding> runFindingChecks (const FindingContext& context);

} // namespace tarnik
