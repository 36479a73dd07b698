#include "TrackCache/QvxDatabaseLedger.h"

QvxDatabaseLedger::QvxDatabaseLedger (QvxLibraryDatabase& d)
    : database (d)
{
}

juce::int64 QvxDatabaseLedger::totalBytes() { return database.trackCacheTotalBytes(); }

std::vector<std::pair<juce::String, juce::int64>> QvxDatabaseLedger::oldest (int count)
{
    return database.oldestTrackCacheEntries (count);
}

bool QvxDatabaseLedger::remove (const juce::String& fingerprint)
{
    return database.deleteTrackCacheEntry (fingerprint);
}

bool QvxDatabaseLedger::recordUse (const juce::String& fingerprint, const juce::String& folderPath, juce::int64 bytes)
{
    if (fingerprint.isEmpty() || bytes < 0)
        return false;

    return database.touchTrackCacheEntry (fingerprint)
           || database.upsertTrackCacheEntry (fingerprint, folderPath, bytes);
}
