#pragma once

#include <cstdint>
#include <span>

namespace tarnik::measure
{

/** The sound of one bar of a track. */
struct SoundFeatures
{
    double lowShare = 0; ///< share of power at 150 Hz and below
    double brightness = 0; ///< mean frequency, weighted by power, as a share of half of the sample rate
    double rise = 0; ///< sum of all rises of the level
};

/** Measures the samples from start up to end. Samples outside the signal count as 0. */
SoundFeatures soundRoleFeatures (std::span<const float> samples, std::int64_t start, std::int64_t end);

} // namespace tarnik::measure
