#include "Analysis/TempoDecision.h"

#include "Analysis/BeatGrid.h"
#include "Analysis/LoopTempo.h"
#include "Analysis/OnsetEnvelope.h"
#include "Analysis/TempoHint.h"
#include "Numbers/NumberText.h"

#include <cmath>
#include <optional>

namespace tarnik
{

namespace
{

bool isNear (double bpm, double reference)
{
    constexpr auto toleratedPercent = 2;
    return std::abs (bpm - reference) / reference * 100 <= toleratedPercent;
}

TempoDecision takeLoopTempo (const TempoCandidate& best, const LoopCheck& loopCheck)
{
    TempoDecision decision;

    if (loopCheck.withholdStructure && loopCheck.loopFound)
    {
        decision.override = true;
        decision.bpm = loopCheck.loopBpm;
        decision.loopBars = loopCheck.loopBars;
        decision.detectedBpm = loopCheck.referenceBpm;
        decision.deviationPercent = loopCheck.deviationPercent;
        decision.candidateOffsetSeconds = best.offsetSeconds;
    }

    return decision;
}

/** Keeps the measured tempo, with the first downbeat at the beginning. */
TempoDecision keepTempoOfLoops (const TempoCandidate& best)
{
    TempoDecision decision;
    decision.override = true;
    decision.bpm = best.bpm;
    decision.detectedBpm = best.bpm;
    decision.candidateOffsetSeconds = best.offsetSeconds;
    return decision;
}

TempoDecision takeHint (const TempoCandidate& best, const TempoHint& hint)
{
    TempoDecision decision;
    decision.override = true;
    decision.fromHint = true;
    decision.bpm = hint.bpm;
    decision.detectedBpm = best.bpm;
    decision.hintSource = hint.source;
    decision.hintKind = hint.kind;
    return decision;
}

/** Takes the hint when loops of this length are whole phrases at its tempo. */
std::optional<TempoDecision>
    takeHintForLoops (const std::vector<AnalysisTrack>& tracks, const TempoCandidate& best, const TempoHint& hint)
{
    constexpr auto toleratedBpm = 0.01;
    const auto loop = loopTempoCandidates (longestTrackSeconds (tracks), hint.bpm);

    if (! loop.found || std::abs (loop.bpm - hint.bpm) > toleratedBpm)
        return {};

    auto decision = takeHint (best, hint);
    decision.loopBars = loop.bars;
    decision.deviationPercent = loop.deviationPercent;
    return decision;
}

/** The beat at which the bars start with the most onsets. */
double findDownbeat (std::span<const float> onsetEnvelope, double period)
{
    const auto barLength = beatsPerBar * period;
    const auto firstBeat = beatGridScore (onsetEnvelope, period).phase;
    BarStartPeak downbeat;

    for (std::size_t beat = 0; beat < beatsPerBar; ++beat)
    {
        const auto phase = sinceBarStart (firstBeat + static_cast<double> (beat) * period, barLength);

        if (const auto value = kickAtBarStart (onsetEnvelope, period, phase); value > downbeat.best)
            downbeat = { value, phase };
    }

    return wrapPhase (downbeat.phase, barLength);
}

/** Takes the hint when the onsets gather at its bar starts more than at those of the best candidate. */
std::optional<TempoDecision>
    takeHintForOnsets (std::span<const float> onsetEnvelope, const TempoCandidate& best, const TempoHint& hint)
{
    const auto concentration = [&] (double bpm)
    { return phaseOfMaxBarStart (onsetEnvelope, beatPeriodFrames (bpm)).best; };

    if (concentration (best.bpm) >= concentration (hint.bpm))
        return {};

    auto decision = takeHint (best, hint);
    decision.offsetSeconds = findDownbeat (onsetEnvelope, beatPeriodFrames (hint.bpm)) / onsetFramesPerSecond;
    decision.keepsCandidateDownbeat = false;
    return decision;
}

std::vector<std::string> namesOf (const std::vector<AnalysisTrack>& tracks)
{
    std::vector<std::string> names;

    for (const auto& track : tracks)
        names.push_back (track.name);

    return names;
}

} // namespace

TempoDecision decideTempoAndDownbeat (const std::vector<AnalysisTrack>& tracks,
                                      const std::string& folderText,
                                      const std::vector<TempoCandidate>& candidates,
                                      std::span<const float> onsetEnvelope,
                                      const LoopCheck& loopCheck)
{
    if (candidates.empty())
        return {};

    const auto& best = candidates.front();
    const auto loopDecision = takeLoopTempo (best, loopCheck);
    const auto hint = tempoFromNames (folderText, namesOf (tracks));

    if (! hint.found)
        return loopDecision;

    if (isNear (hint.bpm, best.bpm))
    {
        // Loops that ring out after their last bar are too long to tell their tempo, but still begin with their first.
        if (loopDecision.override && ! isNear (loopDecision.bpm, hint.bpm))
            return keepTempoOfLoops (best);

        return loopDecision;
    }

    const auto hintDecision = loopCheck.withholdStructure ? takeHintForLoops (tracks, best, hint)
                                                          : takeHintForOnsets (onsetEnvelope, best, hint);
    return hintDecision.value_or (loopDecision);
}

FinalTempo finalTempo (const std::vector<TempoCandidate>& candidates, const TempoDecision& decision)
{
    if (candidates.empty())
        return {};

    if (decision.override)
        return { roundToDecimals (decision.bpm, 2), roundToDecimals (decision.offsetSeconds, 3) };

    return { candidates.front().bpm, candidates.front().offsetSeconds };
}

} // namespace tarnik
