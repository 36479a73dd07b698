#pragma once

#include "Analysis/AnalysisTrack.h"
#include "Gestures/Gestures.h"
#include "Planner/ArrangementVersion.h"
#include "Transitions/QvxSwellRender.h"

#include <JuceHeader.h>

#include <memory>
#include <optional>
#include <string>
#include <vector>

/** A track of the material. */
struct MixTrack
{
    std::string role; ///< role key; "off" for an unused track
    std::string name; ///< display name
    tarnik::SharedSamples samples; ///< mono signal at 22050 Hz
    std::size_t index = 0; ///< place among all tracks of the material
};

/** What a preview mix is built from. The lists for single tracks count only the tracks that are used, and may be
    shorter: what they lack isn't muted, isn't soloed and plays at full volume.
*/
struct MixRequest
{
    std::vector<MixTrack> tracks; ///< all tracks of the material, unused ones included
    bool versionMode = false; ///< play the version; otherwise the material as it arrived
    tarnik::ArrangementVersion version; ///< what plays in version mode
    double secondsPerBar = 0; ///< length of a bar
    double offsetSeconds = 0; ///< where bar 1 starts in the tracks
    std::vector<bool> mute; ///< tracks that are muted
    std::vector<bool> solo; ///< when any are set, only they play
    std::vector<float> gains; ///< volume of the tracks, 0..1
    std::optional<tarnik::gestures::Gestures> gestures; ///< transitions of the version
    std::shared_ptr<const std::vector<QvxSwellRender::FinishedClip>> swellClips; ///< its reverse swells; may be null
};

std::vector<MixTrack> mixTracksFromMaterial (const std::vector<tarnik::AnalysisTrack>& material);

/** Places of the tracks that are used. */
std::vector<std::size_t> activeMixTrackIndices (const std::vector<MixTrack>& tracks);

/** Asks for the material as it arrived. */
MixRequest makeMaterialMixRequest (const std::vector<tarnik::AnalysisTrack>& material,
                                   std::vector<bool> mute,
                                   std::vector<bool> solo,
                                   std::vector<float> gains);

/** Makes a request for the material into one for a version.
    @param gestures   its transitions; null without any
    @param swellClips its reverse swells, which the caller keeps until the mix is built; null without any
*/
MixRequest makeProposalMixRequest (MixRequest request,
                                   const tarnik::ArrangementVersion& version,
                                   double secondsPerBar,
                                   double offsetSeconds,
                                   const tarnik::gestures::Gestures* gestures = nullptr,
                                   const std::vector<QvxSwellRender::FinishedClip>* swellClips = nullptr);
