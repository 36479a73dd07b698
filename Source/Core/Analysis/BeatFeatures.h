#pragma once

#include "Analysis/OnsetEnvelope.h"

#include <array>
#include <cstddef>
#include <vector>

/** What a track tells about the beat that begins the bar. A bar phase, 0 to 3, is the number of beats before the first
    downbeat.
*/
namespace tarnik
{

/** What a track does on every beat. Onsets, levels and changes are scaled to 0..1 over the track. */
struct BeatFeatures
{
    std::vector<double> onset; ///< strength of the onset
    std::vector<double> level; ///< RMS level
    std::vector<double> levelChange; ///< difference to the level on the beat before, in either direction
    std::vector<double> toggle; ///< 1 where the track enters or leaves, else 0
    std::vector<double> previousOnset; ///< onset on the beat before
};

BeatFeatures beatFeatures (const TrackEnvelope& envelope, double period, double phase);

/** How much stronger the values are on every fourth beat than on the others. */
double phaseContrast (const std::vector<double>& values, std::size_t barPhase);

/** How much speaks for each bar phase. */
std::array<double, 4> trackPhaseScores (const BeatFeatures& features);

/** How clearly the best bar phase leads, 0..1. */
double downbeatConfidence (const std::array<double, 4>& phaseScores);

} // namespace tarnik
