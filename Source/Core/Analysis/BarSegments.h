#pragma once

#include "Analysis/SectionRecords.h"

#include <span>
#include <vector>

namespace tarnik::sections
{

/** Divides a piece into stretches of 2 to 64 bars that sound as even as possible.

    Penalised, every further stretch has to be worth its price, which leaves the coarse structure.

    @returns the first bar of every stretch but the first
*/
std::vector<int> segmentBars (std::span<const FeatureRecord> bars, bool penalised);

} // namespace tarnik::sections
