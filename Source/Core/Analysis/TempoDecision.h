#pragma once

#include "Analysis/AnalysisTrack.h"
#include "Analysis/LoopCheck.h"
#include "Analysis/TempoRecords.h"

#include <span>
#include <string>
#include <vector>

namespace tarnik
{

/** Lets the length of loops, or a tempo written in a name, overrule the best candidate where they know better. */
TempoDecision decideTempoAndDownbeat (const std::vector<AnalysisTrack>& tracks,
                                      const std::string& folderText,
                                      const std::vector<TempoCandidate>& candidates,
                                      std::span<const float> onsetEnvelope,
                                      const LoopCheck& loopCheck);

/** Seconds before the first bar of a piece whose tempo is known. */
double firstDownbeatAtTempo (const std::vector<AnalysisTrack>& tracks,
                             std::span<const float> onsetEnvelope,
                             double bpm,
                             const LoopCheck& loopCheck);

/** Where the beats and bars of a piece lie. */
struct FinalTempo
{
    double bpm = 125; ///< the tempo
    double offsetSeconds = 0; ///< time of the first downbeat
};

/** What the candidates and the decision come to; without a candidate the usual tempo. */
FinalTempo finalTempo (const std::vector<TempoCandidate>& candidates, const TempoDecision& decision);

} // namespace tarnik
