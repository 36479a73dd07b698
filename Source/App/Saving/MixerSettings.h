#pragma once

#include "Playing/PreviewMix.h"

class QvxArrangeView;

// How the user has set the tracks for listening, as a session keeps it. The volumes have a place of their own in the library.

/** Mutes, solos and the order of the rows as `QvxSessionState::mixer`. */
juce::var mixerToJson (const Song& song, const PreviewMix& mix, const QvxArrangeView& view);

/** Brings them back for a song whose tracks aren't shown yet. Those of tracks that are gone are left out. */
void restoreMixer (const juce::var& mixer, const Song& song, PreviewMix& mix, QvxArrangeView& view);
