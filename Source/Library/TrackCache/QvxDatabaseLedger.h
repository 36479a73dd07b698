#pragma once

#include "Database/QvxLibraryDatabase.h"
#include "TrackCache/TrackCacheLedger.h"

/** Keeps the ledger of the track cache in the library. Made for one use, while the library is open. */
class QvxDatabaseLedger : public QvxTrackCache::Ledger
{
public:
    explicit QvxDatabaseLedger (QvxLibraryDatabase& database);

    juce::int64 totalBytes() override;
    std::vector<std::pair<juce::String, juce::int64>> oldest (int count) override;
    bool remove (const juce::String& fingerprint) override;

    /** Notes that a load has just read or written an entry. The size counts only the first time. */
    bool recordUse (const juce::String& fingerprint, const juce::String& folderPath, juce::int64 bytes);

private:
    QvxLibraryDatabase& database;
};
