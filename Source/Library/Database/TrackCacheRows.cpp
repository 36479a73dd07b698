#include "Database/QvxLibraryDatabase.h"

bool QvxLibraryDatabase::upsertTrackCacheEntry (const juce::String& fingerprint,
                                                const juce::String& folderPath,
                                                juce::int64 bytes)
{
    if (connection == nullptr)
        return false;

    if (bytes < 0)
        return fail ("track_cache: negative Bytezahl fuer " + fingerprint);

    return write ("INSERT INTO track_cache (fingerprint, folder_path, bytes, last_used) VALUES (?1, ?2, ?3, ?4) "
                  "ON CONFLICT(fingerprint) DO UPDATE SET folder_path = ?2, bytes = ?3, last_used = ?4",
                  fingerprint,
                  folderPath,
                  bytes,
                  juce::Time::currentTimeMillis());
}

bool QvxLibraryDatabase::touchTrackCacheEntry (const juce::String& fingerprint)
{
    return write ("UPDATE track_cache SET last_used = ?1 WHERE fingerprint = ?2",
                  juce::Time::currentTimeMillis(),
                  fingerprint)
           && sqlite3_changes (connection) > 0;
}

juce::int64 QvxLibraryDatabase::trackCacheTotalBytes()
{
    const auto total = queryInteger (connection, "SELECT COALESCE(SUM(bytes), 0) FROM track_cache");
    keepError (total.has_value());
    return total.value_or (0);
}

std::vector<std::pair<juce::String, juce::int64>> QvxLibraryDatabase::oldestTrackCacheEntries (int count)
{
    std::vector<std::pair<juce::String, juce::int64>> entries;
    if (count <= 0 || connection == nullptr)
        return entries;

    const auto rows =
        prepareStatement (connection,
                          "SELECT fingerprint, bytes FROM track_cache ORDER BY last_used ASC, id ASC LIMIT ?1",
                          count);
    int result = sqlite3_step (rows.get());
    for (; result == SQLITE_ROW; result = sqlite3_step (rows.get()))
        entries.emplace_back (columnText (rows, 0), columnInteger (rows, 1));

    keepError (result == SQLITE_DONE);
    return entries;
}

bool QvxLibraryDatabase::deleteTrackCacheEntry (const juce::String& fingerprint)
{
    return write ("DELETE FROM track_cache WHERE fingerprint = ?1", fingerprint);
}
