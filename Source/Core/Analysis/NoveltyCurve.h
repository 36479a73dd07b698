#pragma once

#include "Analysis/SectionRecords.h"

#include <span>
#include <vector>

/** How much the sound changes at every bar line.

    A curve has one value more than the piece has bars; the one at index b tells how much bar b differs from what came
    before it, in relation to the largest change.
*/
namespace tarnik::sections
{

/** Compares the bars before and after every bar line. */
std::vector<float> noveltyCurve (std::span<const FeatureRecord> bars, int barsOnEachSide);

/** A bar that stands out in a curve. */
struct NoveltyPeak
{
    int bar = 0; ///< first bar of what is new
    double value = 0; ///< value of the curve
};

/** The clear peaks of a curve, without those between two quiet passages. */
std::vector<NoveltyPeak> noveltyPeaks (const std::vector<float>& curve, std::span<const FeatureRecord> bars);

/** The largest change within two bars of a bar. */
double windowMax (const std::vector<float>& curve, int bar);

} // namespace tarnik::sections
