#pragma once

#include "Analysis/AnalysisTrack.h"
#include "Analysis/BeatGrid.h"
#include "Analysis/TempoRecords.h"
#include "Analysis/Workers.h"

#include <span>
#include <vector>

/** Tempo and downbeat as the onsets of the tracks tell them. */
namespace tarnik
{

/** A tempo whose beats were laid over the onsets as well as they fit. */
struct RefinedTempo
{
    double bpm = 0; ///< the tempo: rawBpm, or roundedBpm where that fits as well
    double periodFrames = 0; ///< onset frames between two beats
    double phaseFrames = 0; ///< onset frames before the first beat
    double gridScore = 0; ///< mean onset strength on the beats
    double rawBpm = 0; ///< tempo with the strongest onsets on its beats
    double roundedBpm = 0; ///< nearest whole tempo
    double barStartRaw = 0; ///< best concentration at bar starts for rawBpm
    double integerTried = 0; ///< 1 when the whole tempo was tried
    double barStartInteger = 0; ///< best concentration at bar starts for the whole tempo
    double integerTaken = 0; ///< 1 when the whole tempo replaced the refined one
    BarStartPeak downbeat; ///< where the bars start, with the concentration of the onsets there
    double repetition = 1; ///< how well the onsets of all instruments repeat with its beats and bars
};

/** All hypotheses of tempo and downbeat, best first; none when the tracks are too short or have no steady pulse.
    @param onsetEnvelope receives the onsets that the tempo was read from; empty when there is no hypothesis
*/
std::vector<TempoCandidate> estimateTempo (const std::vector<AnalysisTrack>& tracks,
                                           std::vector<float>& onsetEnvelope,
                                           const Workers& workers = {});

/** Up to three periods at which the onsets repeat, strongest first. */
std::vector<int> pickLags (std::span<const float> envelope, int firstLag, int lastLag);

/** The tempos with their doubles, halves and so on, as far as they are usual ones. */
std::vector<double> expandTempos (const std::vector<double>& tempos);

/** Searches the neighbourhood of a tempo for the one that fits the onsets best. */
RefinedTempo refineTempo (std::span<const float> envelope, double bpm);

} // namespace tarnik
