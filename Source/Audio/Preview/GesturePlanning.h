#pragma once

#include "Analysis/AnalysisTrack.h"
#include "Gestures/GesturePlanInput.h"
#include "Gestures/Gestures.h"
#include "Pipeline/AnalysisResult.h"
#include "Planner/ArrangementVersion.h"

#include <vector>

/** What the planner reads of the tracks that are used. It refers to the tracks and the analysis. */
std::vector<tarnik::gestures::GestureTrackInput> gestureTrackInputs (const std::vector<tarnik::AnalysisTrack>& tracks,
                                                                     const tarnik::AnalysisResult& analysis);

/** The transitions of a version; none for one that isn't built. */
tarnik::gestures::Gestures planProposalGestures (const std::vector<tarnik::AnalysisTrack>& tracks,
                                                 const tarnik::AnalysisResult& analysis,
                                                 const tarnik::ArrangementVersion& version,
                                                 const tarnik::gestures::GestureSwitches& switches);

/** What the material offers to cut rolls from. */
tarnik::gestures::CutSource guessCutFromSource (const std::vector<tarnik::AnalysisTrack>& tracks,
                                                const tarnik::AnalysisResult& analysis);
