#include "TrackCache/TrackCacheAccess.h"

bool QvxTrackCache::Access::isUsable() const { return root != juce::File() && limitBytes > 0; }

juce::int64 QvxTrackCache::Access::entryBytes (const juce::String& fingerprint) const
{
    if (! isUsable() || fingerprint.isEmpty())
        return 0;

    juce::int64 bytes = 0;
    for (const auto& file : entryFolder (fingerprint).findChildFiles (juce::File::findFiles, false))
        bytes += file.getSize();

    return bytes;
}
