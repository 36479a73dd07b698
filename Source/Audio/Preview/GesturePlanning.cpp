#include "Preview/GesturePlanning.h"

#include "Gestures/TransitionGestures.h"
#include "Planner/PlanTrack.h"

using namespace tarnik;
using namespace tarnik::gestures;

std::vector<GestureTrackInput> gestureTrackInputs (const std::vector<AnalysisTrack>& tracks,
                                                   const AnalysisResult& analysis)
{
    const auto& measurements = analysis.measurements.tracks;
    std::vector<GestureTrackInput> inputs;

    for (const auto i : activeTrackIndices (tracks))
    {
        GestureTrackInput input { tracks[i].role, false, {}, {}, tracks[i].samples };

        if (i < measurements.size())
        {
            input.isFill = makePlanTrack (tracks[i], measurements[i]).isFillCandidate();
            input.barLevels = measurements[i].barRms;
            input.lowShare = measurements[i].barLowShare;
        }

        inputs.push_back (std::move (input));
    }

    return inputs;
}

static GesturePlanInput planInput (const std::vector<AnalysisTrack>& tracks, const AnalysisResult& analysis)
{
    return { {},
             gestureTrackInputs (tracks, analysis),
             {},
             analysisSampleRate,
             analysis.measurements.secondsPerBar,
             analysis.measurements.offsetSeconds };
}

Gestures planProposalGestures (const std::vector<AnalysisTrack>& tracks,
                               const AnalysisResult& analysis,
                               const ArrangementVersion& version,
                               const GestureSwitches& switches)
{
    if (! version.built)
        return {};

    auto input = planInput (tracks, analysis);
    input.sections = version.sections;
    input.lanes = version.lanes;
    return placeGestures (input, switches);
}

CutSource guessCutFromSource (const std::vector<AnalysisTrack>& tracks, const AnalysisResult& analysis)
{
    return firstUsableGestureKind (planInput (tracks, analysis));
}
