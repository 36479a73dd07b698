#pragma once

#include "Findings/Finding.h"
#include "Findings/FindingContext.h"

#include <vector>

/** Checks on whether the arrangement ever takes something away. Each adds one finding at most. */
namespace tarnik
{

/** Whether the kick pauses for long in the second part; without a kick track, the drums. */
void checkKickPause (const FindingContext& context, std::vector<Finding>& findings);

/** Whether fewer tracks play shortly before the end. */
void checkEndingThinsOut (const FindingContext& context, std::vector<Finding>& findings);

/** Which tracks play on and on. */
void checkLongRunsWithoutPause (const FindingContext& context, std::vector<Finding>& findings);

} // namespace tarnik
