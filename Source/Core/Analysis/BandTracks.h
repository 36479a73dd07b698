#pragma once

#include "Analysis/AnalysisTrack.h"
#include "Analysis/Workers.h"

#include <span>
#include <vector>

namespace tarnik
{

/** Splits one finished mix into a bass, a harmony and a percussion track, so that it can be analysed like stems. */
std::vector<AnalysisTrack> buildAnalysisTracks (std::span<const float> mix, const Workers& workers = {});

} // namespace tarnik
