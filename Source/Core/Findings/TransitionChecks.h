#pragma once

#include "Findings/Finding.h"
#include "Findings/FindingContext.h"

#include <vector>

/** Checks on the order of the sections and on the changes between them. Each adds one finding at most. */
namespace tarnik
{

/** Whether the least usual change of section is rare in the reference songs. */
void checkTransitionRarity (const FindingContext& context, std::vector<Finding>& findings);

/** Whether the bars before each change announce it. */
void checkTransitionPreparation (const FindingContext& context, std::vector<Finding>& findings);

/** Whether the first drop comes when the reference songs have theirs. */
void checkFirstDropTiming (const FindingContext& context, std::vector<Finding>& findings);

} // namespace tarnik
