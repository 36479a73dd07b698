#include "Database/SchemaSteps.h"

#include "Words/SectionLabels.h"

static bool execEach (QvxLibraryDatabase& database, std::initializer_list<const char*> statements)
{
    return std::ranges::all_of (statements, [&] (auto* sql) { return database.execSql (sql); });
}

static bool createFolderTables (QvxLibraryDatabase& database)
{
    return execEach (database,
                     { "CREATE TABLE stem_folders ("
                       "id INTEGER PRIMARY KEY AUTOINCREMENT, "
                       "folder_path TEXT UNIQUE NOT NULL, "
                       "display_name TEXT NOT NULL, "
                       "date_added INTEGER NOT NULL, "
                       "last_opened INTEGER, "
                       "track_count INTEGER DEFAULT 0, "
                       "bars INTEGER DEFAULT 0, "
                       "bpm REAL DEFAULT 0, "
                       "daw_export_path TEXT)",

                       "CREATE TABLE analyses ("
                       "id INTEGER PRIMARY KEY AUTOINCREMENT, "
                       "folder_id INTEGER UNIQUE NOT NULL, "
                       "made_at INTEGER NOT NULL, "
                       "bpm REAL, "
                       "bars INTEGER, "
                       "offset_seconds REAL, "
                       "section_count INTEGER, "
                       "finding_count INTEGER, "
                       "report_json TEXT, "
                       "FOREIGN KEY (folder_id) REFERENCES stem_folders(id) ON DELETE CASCADE)",

                       "CREATE TABLE app_config (key TEXT PRIMARY KEY, value TEXT)",

                       "CREATE INDEX idx_stem_folders_last_opened ON stem_folders(last_opened)" });
}

static bool createTemplateTables (QvxLibraryDatabase& database)
{
    return execEach (database,
                     { "CREATE TABLE templates ("
                       "id INTEGER PRIMARY KEY AUTOINCREMENT, "
                       "name TEXT NOT NULL, "
                       "bpm REAL DEFAULT 0, "
                       "bars_total INTEGER DEFAULT 0, "
                       "source_path TEXT, "
                       "source_name TEXT, "
                       "made_at INTEGER NOT NULL, "
                       "last_used INTEGER, "
                       "energy_measured INTEGER DEFAULT 0)",

                       "CREATE TABLE template_sections ("
                       "id INTEGER PRIMARY KEY AUTOINCREMENT, "
                       "template_id INTEGER NOT NULL, "
                       "position INTEGER NOT NULL, "
                       "name TEXT NOT NULL, "
                       "bars INTEGER NOT NULL, "
                       "energy REAL DEFAULT 0, "
                       "FOREIGN KEY (template_id) REFERENCES templates(id) ON DELETE CASCADE)",

                       "CREATE INDEX idx_template_sections_template ON template_sections(template_id, position)" });
}

/** Sections were once stored under the word that the user saw. */
static bool turnSectionNamesIntoKeys (QvxLibraryDatabase& database)
{
    if (! database.hasTable ("template_sections"))
        return true;

    std::vector<std::pair<juce::int64, juce::String>> changes;
    {
        const auto sections = prepareStatement (database.handle(), "SELECT id, name FROM template_sections");
        if (sections == nullptr)
            return false;

        while (nextRow (sections))
        {
            const auto name = columnText (sections, 1).toStdString();
            const auto key = tarnik::sectionKeyForWord (name);
            if (key && *key != name)
                changes.emplace_back (columnInteger (sections, 0), *key);
        }
    }

    for (const auto& [id, key] : changes)
        if (! database.write ("UPDATE template_sections SET name = ?1 WHERE id = ?2", key, id))
            return false;

    return true;
}

static bool addSectionShapes (QvxLibraryDatabase& database)
{
    return execEach (database,
                     { "ALTER TABLE template_sections ADD COLUMN shape TEXT DEFAULT 'flat'",
                       "ALTER TABLE template_sections ADD COLUMN shape_measured INTEGER DEFAULT 0" });
}

static bool createGenreTables (QvxLibraryDatabase& database)
{
    return execEach (database,
                     { "CREATE TABLE custom_genres ("
                       "id INTEGER PRIMARY KEY AUTOINCREMENT, "
                       "name TEXT NOT NULL, "
                       "borrowed TEXT NOT NULL, "
                       "made_at INTEGER NOT NULL)",

                       "CREATE TABLE custom_genre_words ("
                       "genre_id INTEGER NOT NULL, "
                       "position INTEGER NOT NULL, "
                       "key TEXT NOT NULL, "
                       "word TEXT NOT NULL, "
                       "FOREIGN KEY (genre_id) REFERENCES custom_genres(id) ON DELETE CASCADE)",

                       "CREATE INDEX idx_custom_genre_words ON custom_genre_words(genre_id)" });
}

static bool execCountingRows (QvxLibraryDatabase& database, std::initializer_list<const char*> deletions, int& rows)
{
    for (const auto* sql : deletions)
    {
        if (! database.execSql (sql))
            return false;

        rows += sqlite3_changes (database.handle());
    }
    return true;
}

static void logRemovedRows (int removed, int version, const juce::String& table)
{
    if (removed > 0)
        juce::Logger::writeToLog ("Database | version " + juce::String (version) + " removed " + juce::String (removed)
                                  + " duplicate or orphaned row(s) from " + table
                                  + " before the constraint was applied");
}

/** From here on a genre has each word and each place once. Repeated words go first: the place that they leave may be the
    one that another word shared. */
static bool makeGenreWordsUnique (QvxLibraryDatabase& database, int& rowsDropped)
{
    int removed = 0;
    if (! execCountingRows (database,
                            { "DELETE FROM custom_genre_words "
                              "WHERE genre_id NOT IN (SELECT id FROM custom_genres)",

                              "DELETE FROM custom_genre_words WHERE rowid NOT IN ("
                              "SELECT rowid FROM (SELECT rowid, ROW_NUMBER() OVER ("
                              "PARTITION BY genre_id, word ORDER BY position, rowid) AS rn "
                              "FROM custom_genre_words) WHERE rn = 1)",

                              "DELETE FROM custom_genre_words WHERE rowid NOT IN ("
                              "SELECT rowid FROM (SELECT rowid, ROW_NUMBER() OVER ("
                              "PARTITION BY genre_id, position ORDER BY rowid) AS rn "
                              "FROM custom_genre_words) WHERE rn = 1)" },
                            removed)
        || ! execEach (database,
                       { "CREATE TABLE custom_genre_words_neu ("
                         "genre_id INTEGER NOT NULL, "
                         "position INTEGER NOT NULL, "
                         "key TEXT NOT NULL, "
                         "word TEXT NOT NULL, "
                         "PRIMARY KEY (genre_id, position), "
                         "UNIQUE (genre_id, word), "
                         "FOREIGN KEY (genre_id) REFERENCES custom_genres(id) ON DELETE CASCADE)",

                         "INSERT INTO custom_genre_words_neu (genre_id, position, key, word) "
                         "SELECT genre_id, position, key, word FROM custom_genre_words",

                         "DROP TABLE custom_genre_words",
                         "ALTER TABLE custom_genre_words_neu RENAME TO custom_genre_words",
                         "CREATE INDEX idx_custom_genre_words ON custom_genre_words(genre_id)" }))
        return false;

    rowsDropped += removed;
    logRemovedRows (removed, 7, "custom_genre_words");
    return true;
}

/** SQLite counts ids on from the highest one ever given, and forgets that number with the table. */
static juce::int64 highestSectionId (const QvxLibraryDatabase& database)
{
    return queryInteger (database.handle(), "SELECT seq FROM sqlite_sequence WHERE name='template_sections'")
        .value_or (0);
}

static bool countSectionIdsOnFrom (QvxLibraryDatabase& database, juce::int64 highestId)
{
    return highestSectionId (database) >= highestId
           || (database.write ("DELETE FROM sqlite_sequence WHERE name='template_sections'")
               && database.write ("INSERT INTO sqlite_sequence (name, seq) VALUES ('template_sections', ?1)",
                                  highestId));
}

/** From here on a template has each place once. */
static bool makeSectionPlacesUnique (QvxLibraryDatabase& database, int& rowsDropped)
{
    const auto highestId = highestSectionId (database);
    int removed = 0;
    if (! execCountingRows (database,
                            { "DELETE FROM template_sections "
                              "WHERE template_id NOT IN (SELECT id FROM templates)",

                              "DELETE FROM template_sections WHERE id NOT IN ("
                              "SELECT id FROM (SELECT id, ROW_NUMBER() OVER ("
                              "PARTITION BY template_id, position ORDER BY id) AS rn "
                              "FROM template_sections) WHERE rn = 1)" },
                            removed)
        || ! execEach (database,
                       { "CREATE TABLE template_sections_neu ("
                         "id INTEGER PRIMARY KEY AUTOINCREMENT, "
                         "template_id INTEGER NOT NULL, "
                         "position INTEGER NOT NULL, "
                         "name TEXT NOT NULL, "
                         "bars INTEGER NOT NULL, "
                         "energy REAL DEFAULT 0, "
                         "shape TEXT DEFAULT 'flat', "
                         "shape_measured INTEGER DEFAULT 0, "
                         "UNIQUE (template_id, position), "
                         "FOREIGN KEY (template_id) REFERENCES templates(id) ON DELETE CASCADE)",

                         "INSERT INTO template_sections_neu "
                         "(id, template_id, position, name, bars, energy, shape, shape_measured) "
                         "SELECT id, template_id, position, name, bars, energy, shape, shape_measured "
                         "FROM template_sections",

                         "DROP TABLE template_sections",
                         "ALTER TABLE template_sections_neu RENAME TO template_sections",
                         "CREATE INDEX idx_template_sections_template ON template_sections(template_id, position)" })
        || ! countSectionIdsOnFrom (database, highestId))
        return false;

    rowsDropped += removed;
    logRemovedRows (removed, 8, "template_sections");
    return true;
}

/** Any time below 10^11 was stored in seconds. */
static bool turnSecondsIntoMilliseconds (QvxLibraryDatabase& database)
{
    return execEach (database,
                     { "UPDATE templates SET made_at = made_at * 1000 WHERE made_at < 100000000000",
                       "UPDATE templates SET last_used = last_used * 1000 "
                       "WHERE last_used < 100000000000 AND last_used > 0",
                       "UPDATE custom_genres SET made_at = made_at * 1000 WHERE made_at < 100000000000" });
}

static bool createTrackCacheTable (QvxLibraryDatabase& database)
{
    return execEach (database,
                     { "CREATE TABLE track_cache ("
                       "id INTEGER PRIMARY KEY AUTOINCREMENT, "
                       "fingerprint TEXT UNIQUE NOT NULL, "
                       "folder_path TEXT NOT NULL, "
                       "bytes INTEGER NOT NULL, "
                       "last_used INTEGER NOT NULL)",

                       "CREATE INDEX idx_track_cache_last_used ON track_cache(last_used)" });
}

bool upgradeSchemaStep (QvxLibraryDatabase& database, int version, int& rowsDropped)
{
    switch (version)
    {
        case 0: return createFolderTables (database);
        case 1: return createTemplateTables (database);
        case 2: return database.execSql ("ALTER TABLE templates ADD COLUMN genre TEXT DEFAULT ''");
        case 3: return turnSectionNamesIntoKeys (database);
        case 4: return addSectionShapes (database);
        case 5: return createGenreTables (database);
        case 6: return makeGenreWordsUnique (database, rowsDropped);
        case 7: return makeSectionPlacesUnique (database, rowsDropped);
        case 8: return turnSecondsIntoMilliseconds (database);
        case 9: return createTrackCacheTable (database);
        case 10: return database.execSql ("ALTER TABLE stem_folders ADD COLUMN session_state TEXT DEFAULT ''");
        default: return database.fail ("Kein Treppenschritt von Fassung " + juce::String (version));
    }
}
