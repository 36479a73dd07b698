#pragma once

#include <cstdint>

namespace tarnik
{

/** Whether the stems are loops, and the tempo that follows from their length. */
struct LoopCheck
{
    bool withholdStructure = false; ///< loop material: its tempo is the loop's, and findings on structure make no sense
    bool loopFound = false; ///< the longest track is a whole number of phrases at some tempo
    double loopBpm = 0; ///< that tempo
    std::int64_t loopBars = 0; ///< bars of the longest track at that tempo
    double referenceBpm = 0; ///< tempo that the loop's tempo was compared with
    double deviationPercent = 0; ///< distance between the two in percent of the reference
    std::int64_t rhythmTracks = 0; ///< kick, drums, perc and bass tracks
    std::int64_t loopLikeRhythmTracks = 0; ///< those that play through or repeat a short pattern
    bool allLoopLike = false; ///< there are rhythm tracks, and all of them are like loops
};

} // namespace tarnik
