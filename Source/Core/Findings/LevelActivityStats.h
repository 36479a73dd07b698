#pragma once

#include <cstdint>
#include <vector>

namespace tarnik
{

/** Figures of the whole piece. Track numbers are indices into the list of assessed tracks. */
struct LevelActivityStats
{
    double peak = 0; ///< peak of the mix, 1 = full scale
    bool peakFromMixFile = false; ///< the peak is that of an unused file of the whole mix
    std::vector<std::uint8_t> tracksPerBar; ///< tracks that play in each bar
    bool rhythmTrackFound = false; ///< there is a kick or drums track
    std::uint64_t rhythmTrackIndex = 0; ///< track whose pauses are measured
    int longestRhythmPause = 0; ///< its longest pause in bars, not counting the beginning of the piece
    int longestRhythmPauseStart = 0; ///< first bar of that pause
    int medianTracksPerBar = 1; ///< median of tracksPerBar, at least 1
    bool noLongRhythmPause = false; ///< the longest pause is shorter than 6 bars
    bool endingKeepsDensity = false; ///< the piece barely thins out towards its end
    std::vector<std::uint64_t> longRunTracks; ///< tracks that play 64 bars or more in a row, kicks left out
    std::vector<std::uint64_t> barelyUsedTracks; ///< tracks that play in less than 6 % of the bars
};

} // namespace tarnik
