#pragma once

#include "Analysis/AnalysisTrack.h"
#include "Analysis/TempoRecords.h"
#include "Analysis/Workers.h"

#include <cstdint>
#include <string>
#include <vector>

namespace tarnik
{

/** Whether the stems are loops, and the tempo that follows from their length. */
struct LoopCheck
{
    bool withholdStructure = false; ///< loop material: its tempo is the loop's, and findings on structure make no sense
    bool loopFound = false; ///< the longest track is a whole number of phrases at some tempo
    double loopBpm = 0; ///< that tempo
    std::int64_t loopBars = 0; ///< bars of the loop at that tempo, without those in which it only rings out
    double startSeconds = 0; ///< time of its first bar; 0 unless a silence lies before the loop
    double referenceBpm = 0; ///< tempo that the loop's tempo was compared with
    double deviationPercent = 0; ///< distance between the two in percent of the reference
    std::int64_t rhythmTracks = 0; ///< kick, drums, perc and bass tracks
    std::int64_t loopLikeRhythmTracks = 0; ///< those that play through or repeat a short pattern
    bool allLoopLike = false; ///< there are rhythm tracks, and all of them are like loops
};

/** Reads the length of the longest track as a loop and looks whether all rhythm tracks repeat or play through.
    @param detected     there is a tempo to compare with
    @param stems        the tracks aren't bands of one finished mix, whose structure always counts
    @param allowRepeats a track that repeats a short pattern with pauses counts as a loop too
*/
LoopCheck barEnergyGrid (const std::vector<AnalysisTrack>& tracks,
                         bool detected,
                         double referenceBpm,
                         bool stems,
                         bool allowRepeats,
                         const Workers& workers = {});

/** How much a track plays in every bar. */
struct BarActivityRow
{
    std::string role; ///< role key
    std::vector<std::uint8_t> bars; ///< 0 silent, 1 low, 2 middle, 3 high
};

/** The active tracks at the tempo of the loop.
    @param offsetSeconds time of its first bar
*/
std::vector<BarActivityRow> barActivityRows (const std::vector<AnalysisTrack>& tracks,
                                             double bpm,
                                             double offsetSeconds = 0,
                                             const Workers& workers = {});

/** The rhythm tracks and those of them that are like loops. */
struct LoopLikeRhythm
{
    std::int64_t tracks = 0; ///< kick, drums, perc and bass tracks
    std::int64_t loopLikeTracks = 0; ///< those that play through or repeat a short pattern
    bool allLoopLike = false; ///< there are rhythm tracks, and all of them are like loops
};

LoopLikeRhythm loopLikeRhythm (const std::vector<BarActivityRow>& rows, bool allowRepeats);

} // namespace tarnik
