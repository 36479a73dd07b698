#pragma once

#include "Intake/AudioLoader.h"
#include "TrackCache/TrackCacheAccess.h"

/** An entry of the track cache: a folder with the samples of every track and a text that describes them. */
namespace QvxTrackCache
{
/** Stores loaded tracks under the fingerprint of their files. Returns the size of the entry, or 0 when nothing was written:
    because the cache is off, there is such an entry already, a file could not be loaded, the disk is full, or it was
    cancelled. */
juce::int64 writeEntry (const Access& access,
                        const juce::String& fingerprint,
                        const QvxAudioLoader::Result& audio,
                        const CancelFlag& cancel = {});

/** Gives back the tracks of these files. Returns nothing unless the whole entry is sound and belongs to them, and
    nothing when it is cancelled. */
std::optional<QvxAudioLoader::Result> readEntry (const Access& access,
                                                 const juce::String& fingerprint,
                                                 const juce::StringArray& files,
                                                 const CancelFlag& cancel = {});

/** Removes an entry that can't be read, as a power cut may leave one: `writeEntry` would never replace it. */
void discardEntry (const Access& access, const juce::String& fingerprint);
} // namespace QvxTrackCache
