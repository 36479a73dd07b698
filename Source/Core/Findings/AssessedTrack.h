#pragma once

#include <cstdint>
#include <span>
#include <string>

namespace tarnik
{

/** An active track as the checks read it. Its lists are views into the analysis, which must outlive it. */
struct AssessedTrack
{
    std::string name; ///< display name
    std::string role; ///< role key
    bool returnPath = false; ///< a send effect, whose sound counts as the tail of the other tracks
    std::uint64_t activeBars = 0; ///< bars that aren't silent
    std::span<const float> barLevels; ///< level at which the track plays in each bar, 0..1; 0 where it only rings out
    std::string key; ///< track key
    std::uint64_t bars = 0; ///< whole bars of the track
    std::uint64_t longestActiveRun = 0; ///< most active bars in a row
    std::span<const std::uint8_t> barClasses; ///< 0 silent to 3 loud for each bar
    std::span<const float> samples; ///< mono signal at 22050 Hz
};

/** The peak of any track of the material, unused ones included. */
struct TrackLevelRow
{
    std::string name; ///< display name
    double peak = 0; ///< largest sample, 1 = full scale
    bool silent = false; ///< the peak lies below -60 dB
    bool used = false; ///< the track takes part in the arrangement; only an unused one can be the file of the whole mix
};

} // namespace tarnik
