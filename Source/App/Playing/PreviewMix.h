#pragma once

#include "Intake/CachedLoad.h"
#include "Playing/AudioOutput.h"
#include "Preview/QvxMixJob.h"
#include "Shelf/VersionShelf.h"
#include "Shell/LateAnswers.h"

/** What one hears: builds it anew in the background whenever something changes that it depends on, and hands it to the
    player. Only this class puts audio into the song or takes it out, since a build reads the audio. */
class PreviewMix
{
public:
    PreviewMix (Services& services, Song& song, QvxMainView& view, VersionShelf& shelf, AudioOutput& output);

    /** The mix of this generation plays from now on; 0 for one that was built at once. */
    std::function<void (std::uint64_t generation)> onMixInstalled;

    /** Asks for a new mix; what is asked for within one turn of the message loop becomes one build. A report run has it
        when this returns. */
    void requestMix();

    /** Sets the volume of a track while the user drags it, and asks for a new mix ten times a second at most. */
    void setTrackGain (int track, float gain);

    /** A new mix is being built. */
    bool isPending() const;

    /** Generation that a request of this moment gets its mix with; 0 while it isn't known yet. */
    std::uint64_t awaitedGeneration() const;

    /** Takes a song's audio over, silences the song before, and drops what belonged to that one's tracks. */
    void replaceMaterial (QvxAudioLoader::Result audio);

    /** Takes the audio out of the song for an analysis. */
    QvxAudioLoader::Result takeMaterial();

    void stopMixBuilding();

    // Written by later subjects, which then call requestMix.
    std::vector<bool> mutes, solos; ///< one for each active track
    std::vector<float> gains; ///< likewise
    tarnik::gestures::Gestures gesturePlan; ///< transitions of the shown version
    std::shared_ptr<const std::vector<QvxSwellRender::FinishedClip>> swellClips; ///< those of them that are rendered

private:
    MixRequest fillMixRequest() const;

    Services& services;
    Song& song;
    QvxMainView& view;
    VersionShelf& shelf;
    AudioOutput& output;

    QvxMixJob job;
    LateAnswers later;
};
