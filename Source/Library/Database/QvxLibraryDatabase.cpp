#include "Database/QvxLibraryDatabase.h"

#include "Database/SchemaMigration.h"

static constexpr const char* tableNames[] = {
    "stem_folders",      "analyses",      "app_config",         "templates",
    "template_sections", "custom_genres", "custom_genre_words", "track_cache"
};

static constexpr const char* indexNames[] = { "idx_stem_folders_last_opened",
                                              "idx_template_sections_template",
                                              "idx_custom_genre_words",
                                              "idx_track_cache_last_used" };

/** How long one program waits for another that has the file. */
static constexpr juce::uint32 longestWaitMillis = 30000;

QvxLibraryDatabase::~QvxLibraryDatabase() { close(); }

bool QvxLibraryDatabase::openLibraryDatabase (const juce::File& file)
{
    close();
    databaseFile = file;
    errorText.clear();
    migrationSteps = 0;
    droppedRows = 0;

    const auto step = [this] (bool succeeded, const juce::String& name)
    {
        if (! succeeded && errorText.isEmpty())
            fail (name + " fehlgeschlagen");
        return succeeded;
    };

    if (connect() && step (configureConnection(), "Verbindung einstellen") && step (checkIntegrity(), "Unversehrtheit")
        && step (runMigrations(), "Treppe") && checkSchemaComplete() && checkForeignKeys()
        && (migrationSteps == 0 || checkIntegrity()))
        return true;

    close();
    return false;
}

void QvxLibraryDatabase::close()
{
    if (connection == nullptr)
        return;

    const auto result = sqlite3_close_v2 (std::exchange (connection, nullptr));
    if (result != SQLITE_OK)
        juce::Logger::writeToLog ("Database | sqlite3_close_v2 returned " + juce::String (result)
                                  + " | a statement was still open");
}

bool QvxLibraryDatabase::connect()
{
    const auto folder = databaseFile.getParentDirectory();
    if (folder.createDirectory().failed())
        return fail ("Ordner nicht anlegbar: " + folder.getFullPathName());

    const auto flags = SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX;
    sqlite3* opened = nullptr;
    if (sqlite3_open_v2 (databaseFile.getFullPathName().toRawUTF8(), &opened, flags, nullptr) == SQLITE_OK)
    {
        connection = opened;
        return true;
    }

    fail ("sqlite_open: " + juce::String (opened != nullptr ? sqlite3_errmsg (opened) : "unbekannt"));
    sqlite3_close (opened);
    return false;
}

bool QvxLibraryDatabase::configureConnection()
{
    return execSql ("PRAGMA busy_timeout=" + juce::String (longestWaitMillis)) && turnOnWriteAheadLog()
           && execSql ("PRAGMA synchronous=NORMAL") && execSql ("PRAGMA foreign_keys=ON")
           && execSql ("PRAGMA temp_store=MEMORY");
}

/** This setting is kept in the file and needs it for itself for a moment. Here SQLite doesn't wait for another program. */
bool QvxLibraryDatabase::turnOnWriteAheadLog()
{
    const auto* const sql = "PRAGMA journal_mode=WAL";
    const auto start = juce::Time::getMillisecondCounter();
    while (sqlite3_exec (connection, sql, nullptr, nullptr, nullptr) == SQLITE_BUSY
           && juce::Time::getMillisecondCounter() - start < longestWaitMillis)
        juce::Thread::sleep (10);

    return execSql (sql);
}

bool QvxLibraryDatabase::runMigrations()
{
    SchemaMigration migration (*this);
    const auto succeeded = migration.runMigrations();
    migrationSteps = migration.stepsApplied;
    droppedRows = migration.rowsDropped;
    return succeeded;
}

int QvxLibraryDatabase::userVersion() const
{
    return static_cast<int> (queryInteger (connection, "PRAGMA user_version").value_or (-1));
}

bool QvxLibraryDatabase::hasTable (const juce::String& name) const
{
    return queryInteger (connection, "SELECT 1 FROM sqlite_master WHERE type='table' AND name=?1", name).has_value();
}

bool QvxLibraryDatabase::hasIndex (const juce::String& name) const
{
    return queryInteger (connection, "SELECT 1 FROM sqlite_master WHERE type='index' AND name=?1", name).has_value();
}

bool QvxLibraryDatabase::schemaComplete() const
{
    return std::ranges::all_of (tableNames, [this] (auto* name) { return hasTable (name); })
           && std::ranges::all_of (indexNames, [this] (auto* name) { return hasIndex (name); });
}

bool QvxLibraryDatabase::checkSchemaComplete()
{
    return schemaComplete() || fail ("Das Schema in der Datei ist nicht vollstaendig");
}

bool QvxLibraryDatabase::checkIntegrity()
{
    const auto check = prepareStatement (connection, "PRAGMA integrity_check");
    if (check == nullptr)
        return fail ("Die Datei ist beschaedigt: integrity_check laesst sich nicht einmal vorbereiten");

    const auto verdict = nextRow (check) ? columnText (check, 0) : juce::String (sqlite3_errmsg (connection));
    return verdict == "ok" || fail ("Die Datei ist beschaedigt: " + verdict);
}

bool QvxLibraryDatabase::checkForeignKeys()
{
    const auto orphans = prepareStatement (connection, "PRAGMA foreign_key_check");
    if (orphans == nullptr)
        return fail ("foreign_key_check nicht ausfuehrbar");

    return ! nextRow (orphans) || fail ("Verwaiste Zeilen in " + columnText (orphans, 0));
}

bool QvxLibraryDatabase::inTransaction (const std::function<bool()>& body)
{
    // Asks for the right to write at once: SQLite waits for another program here, but not once the body has read.
    if (! execSql ("BEGIN IMMEDIATE"))
        return false;

    if (body() && execSql ("COMMIT"))
        return true;

    // A refused COMMIT leaves the transaction open, and all later writes would be lost with it. `lastError` keeps saying
    // what failed first.
    sqlite3_exec (connection, "ROLLBACK", nullptr, nullptr, nullptr);
    return false;
}

bool QvxLibraryDatabase::execSql (const juce::String& sql)
{
    if (connection == nullptr)
        return false;

    char* message = nullptr;
    if (sqlite3_exec (connection, sql.toRawUTF8(), nullptr, nullptr, &message) == SQLITE_OK)
        return true;

    fail (sql.substring (0, 60) + ": " + juce::String::fromUTF8 (message != nullptr ? message : "?"));
    sqlite3_free (message);
    return false;
}

bool QvxLibraryDatabase::fail (const juce::String& reason)
{
    errorText = reason;
    return false;
}

bool QvxLibraryDatabase::keepError (bool succeeded)
{
    if (! succeeded && connection != nullptr)
        fail (juce::String::fromUTF8 (sqlite3_errmsg (connection)));

    return succeeded;
}
