#pragma once

#include <JuceHeader.h>

namespace QvxTrackCache
{
/** The track cache keeps the decoded signals of earlier loads: one folder an entry, named by the fingerprint of the
    loaded files. This says where it lies and how far it may grow. */
struct Access
{
    juce::File root; ///< holds the entries' folders
    juce::int64 limitBytes = defaultLimitBytes; ///< size of all entries together; 0 turns the cache off
    bool enabled = false; ///< new entries may be written, since a ledger will know them

    /** Entries may be read. */
    bool isUsable() const;

    juce::File entryFolder (const juce::String& fingerprint) const { return root.getChildFile (fingerprint); }

    /** Size of an entry on disk; 0 when there is none. */
    juce::int64 entryBytes (const juce::String& fingerprint) const;

    static constexpr juce::int64 defaultLimitBytes = 8LL << 30;
};
} // namespace QvxTrackCache
