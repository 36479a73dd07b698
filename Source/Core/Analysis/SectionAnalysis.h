#pragma once

#include "Analysis/SectionRecords.h"
#include "Analysis/SectionSummary.h"

#include <vector>

namespace tarnik
{

/** The sections of a piece and the steps that led to them; all empty when the piece has no bars. */
struct SectionAnalysis
{
    std::vector<sections::FeatureRecord> features; ///< one for each bar
    std::vector<float> novelty2; ///< change at every bar line, through a window of 2 bars
    std::vector<float> novelty4; ///< the same with 4 bars
    std::vector<float> novelty8; ///< the same with 8 bars
    std::vector<sections::BoundaryRecord> boundaries; ///< phrase starts at which the sound changes
    std::vector<int> segmentStarts; ///< first bars of the even stretches after the first
    std::vector<int> fineSegmentStarts; ///< the same without a price on further stretches
    std::vector<sections::BoundaryCandidate> candidates; ///< chosen starts of sections after the first
    std::vector<sections::SectionRecord> sections; ///< the sections in order, without gaps
    std::vector<SectionSummary> summaries; ///< one for each section
    std::vector<BarPreparation> preparation; ///< one for each bar
};

} // namespace tarnik
