#pragma once

#include "Session/QvxSessionState.h"

/** Takes roles and mutes of tracks that aren't open now over from the song's stored session, so that they count again when
    their files are opened the next time. */
void keepAbsentTracks (const QvxSessionState& stored, const juce::StringArray& openFiles, QvxSessionState& session);
