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

/** What differs between a bar and the one before it. */
struct BoundaryChange
{
    int changedTracks = 0; ///< active tracks that enter or leave
    double kickLevelChange = 0;
    double bassLevelChange = 0;
    double attackChange = 0; ///< change of attackNorm
    double lowShareChange = 0; ///< change of lowShareNorm
};

BoundaryChange boundaryChange (std::span<const FeatureRecord> bars, int bar);

/** Chooses the starts of all sections but the first. At least two phrases lie between them.

    @param boundaries    from findBoundaries
    @param segmentStarts from segmentBars
*/
std::vector<BoundaryCandidate> pickSections (std::span<const FeatureRecord> bars,
                                             const NoveltyCurves& curves,
                                             std::vector<BoundaryRecord> boundaries,
                                             const std::vector<int>& segmentStarts);

} // namespace tarnik::sections
