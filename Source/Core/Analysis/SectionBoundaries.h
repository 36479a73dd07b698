#pragma once

#include "Analysis/SectionRecords.h"

#include <span>
#include <vector>

/** Where sections begin: always at the start of a phrase of four bars. */
namespace tarnik::sections
{

/** How the sound changes through windows of 2, 4 and 8 bars. */
struct NoveltyCurves
{
    const std::vector<float>& novelty2;
    const std::vector<float>& novelty4;
    const std::vector<float>& novelty8;
};

/** The phrase starts that lie nearest to the peaks of the curves, in their order. */
std::vector<BoundaryRecord> findBoundaries (std::span<const FeatureRecord> bars, const NoveltyCurves& curves);

/** Chooses the starts of all sections but the first. At least two phrases lie between them.

    @param boundaries    from findBoundaries
    @param segmentStarts from segmentBars
*/
std::vector<BoundaryCandidate> pickSections (std::span<const FeatureRecord> bars,
                                             const NoveltyCurves& curves,
                                             std::vector<BoundaryRecord> boundaries,
                                             const std::vector<int>& segmentStarts);

} // namespace tarnik::sections
