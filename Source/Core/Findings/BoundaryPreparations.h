#pragma once

#include "Analysis/SectionSummary.h"
#include "Findings/TransitionRecords.h"

#include <span>
#include <vector>

/** Whether the last bar of a section announces the next one, measured by what is usual in this piece. */
namespace tarnik
{

/** Measures every change of section that follows on 3 bars or more. There is one preparation record for each bar. */
std::vector<BoundaryPreparation>
    measurePreparation (std::span<const SectionSummary> sections, std::span<const BarPreparation> bars, bool hasKick);

/** The change worth talking about: the weakest one, or the most important one that nothing prepares. Null when there
    are none.
*/
const BoundaryPreparation* pickPreparationToShow (std::span<const BoundaryPreparation> preparations,
                                                  bool preferImportant);

} // namespace tarnik
