#pragma once

#include "Analysis/OnsetEnvelope.h"
#include "Analysis/TempoEstimation.h"
#include "Analysis/TempoRecords.h"

#include <array>
#include <span>
#include <vector>

/** Which of four beats begins the bar. A bar phase, 0 to 3, is the number of beats before the first downbeat. */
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

/** Appends one candidate for each bar phase of a tempo. */
void scoreDownbeats (const std::vector<TrackEnvelope>& envelopes,
                     const RefinedTempo& tempo,
                     std::span<const float> kickEnvelope,
                     std::vector<TempoCandidate>& candidates);

BeatFeatures beatFeatures (const TrackEnvelope& envelope, double period, double phase);

/** How much stronger the values are on every fourth beat than on the others. */
double phaseContrast (const std::vector<double>& values, std::size_t barPhase);

/** How much speaks for each bar phase. */
std::array<double, 4> trackPhaseScores (const BeatFeatures& features);

/** How clearly the best bar phase leads, 0..1. */
double downbeatConfidence (const std::array<double, 4>& phaseScores);

/** How much a track says about the downbeat, by its role and name. */
double roleWeight (const AnalysisTrack& track);

/** Puts the candidates with the most kicks at their bar starts first. */
void rankCandidates (std::vector<TempoCandidate>& candidates);

} // namespace tarnik
