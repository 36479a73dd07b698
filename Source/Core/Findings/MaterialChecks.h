#pragma once

#include "Findings/Finding.h"
#include "Findings/FindingContext.h"

#include <vector>

/** Checks on the files as they were exported. Each adds one finding at most. */
namespace tarnik
{

/** Which tracks are silent, so that the program leaves them out. */
void checkEmptyTracks (const FindingContext& context, std::vector<Finding>& findings);

/** Whether the used tracks end together. */
void checkTrackEnds (const FindingContext& context, std::vector<Finding>& findings);

/** Which tracks play in a few bars only. */
void checkBarelyUsedTracks (const FindingContext& context, std::vector<Finding>& findings);

/** Whether the mix goes beyond full scale. */
void checkDigitalPeak (const FindingContext& context, std::vector<Finding>& findings);

/** Whether the piece is long. */
void checkTrackLength (const FindingContext& context, std::vector<Finding>& findings);

} // namespace tarnik
