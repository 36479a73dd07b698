#pragma once

#include "Analysis/AnalysisTrack.h"
#include "Analysis/TempoRecords.h"

#include <cstdint>
#include <vector>

namespace tarnik
{

/** No song is as short as that. */
inline constexpr std::int64_t mostBarsOfShortLoops = 16;

/** The tempo at which a loop is a whole number of four-bar phrases. */
struct LoopTempo
{
    bool found = false; ///< false when no tempo from 60 to 200 fits
    double bpm = 0; ///< the tempo
    std::int64_t bars = 0; ///< bars of the loop at that tempo
    double referenceBpm = 0; ///< tempo that it was to come near
    double deviationPercent = 0; ///< distance between the two in percent of the reference
};

/** Of all tempos that make a loop a whole number of phrases, takes one of those nearest to the reference. */
LoopTempo loopTempoCandidates (double loopSeconds, double referenceBpm);

/** Whether a loop whose length tells this tempo is cut exactly: hardly any other length tells a whole one. */
bool isWholeTempo (double bpm);

/** The measured tempo that the length of loops is to come near: the best one, unless short loops that are cut exactly end within a
    phrase at it, and with one at another tempo. Six bars may end at the best one, too.
*/
double tempoNearLoops (double loopSeconds, const std::vector<TempoCandidate>& candidates);

/** Length of the longest track; 0 without tracks. */
double longestTrackSeconds (const std::vector<AnalysisTrack>& tracks);

} // namespace tarnik
