#pragma once

#include "Analysis/AnalysisTrack.h"
#include "Analysis/Workers.h"

#include <span>
#include <vector>

namespace tarnik
{

/** What the tracks of a finished mix are made of: 20 to 180 Hz, 180 to 3000 Hz and 3000 to 10000 Hz. */
enum class Band
{
    bottom,
    middle,
    top
};

std::vector<float> filterBand (std::span<const float> samples, Band band, const Workers& workers = {});

/** Splits one finished mix into a bass, a harmony and a percussion track, so that it can be analysed like stems. */
std::vector<AnalysisTrack> buildAnalysisTracks (std::span<const float> mix, const Workers& workers = {});

} // namespace tarnik
