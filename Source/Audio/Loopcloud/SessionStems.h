#pragma once

#include "Loopcloud/QvxLcSources.h"
#include "Loopcloud/RegionRender.h"
#include "Loopcloud/SessionRender.h"

namespace QvxLcRender
{
/** A loop of the session with its sound. */
struct DecodedLoop
{
    QvxLcSources::Match match;
    LoopAudio sound;
};

/** A track with its signal. */
struct Stem
{
    const QvxLcSession::Track* track;
    juce::AudioBuffer<float> audio;
};

/** How many samples of a rendered track a number of beats takes. */
double samplesFor (double beats, double tempo);

/** Decodes the loops of a session. Those that can't be read are left out with a note. */
std::vector<DecodedLoop> decodeLoops (const QvxLcSources& sources, juce::StringArray& notes, const CancelFlag& cancel);

/** The tracks that have something to play. Those that can't be stretched are left out with a note. */
std::vector<Stem>
    chooseTracks (const QvxLcSession& session, const std::vector<DecodedLoop>& loops, juce::StringArray& notes);

/** Renders the signals of all stems, several at once. */
void renderTracks (std::vector<Stem>& stems,
                   const QvxLcSession& session,
                   const std::vector<DecodedLoop>& loops,
                   int length,
                   const CancelFlag& cancel,
                   const Progress& progress);

/** Makes all stems quieter by the same factor if they would be too loud together. */
void leaveHeadroom (std::vector<Stem>& stems, int length, const CancelFlag& cancel);
} // namespace QvxLcRender
