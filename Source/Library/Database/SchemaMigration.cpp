#include "Database/SchemaMigration.h"

#include "Database/SchemaSteps.h"

static constexpr int newestVersion = QvxLibraryDatabase::schemaVersion;

SchemaMigration::SchemaMigration (QvxLibraryDatabase& d)
    : database (d)
{
}

bool SchemaMigration::runMigrations()
{
    for (;;)
    {
        const auto version = database.userVersion();
        if (version == newestVersion)
            return true;

        if (version < 0)
            return database.fail ("user_version nicht lesbar");

        if (version > newestVersion)
            return database.fail ("Diese Datei stammt aus einer neueren Fassung (" + juce::String (version) + " statt "
                                  + juce::String (newestVersion) + ")");

        if (! climbOneVersion())
            return false;
    }
}

bool SchemaMigration::climbOneVersion()
{
    int version = 0;
    const auto succeeded = database.inTransaction (
        [&]
        {
            // Read anew: before the transaction began, another program may have lifted the file.
            version = database.userVersion();
            if (version >= newestVersion)
                return true;

            return (stepsApplied > 0 || backupBeforeMigration (version))
                   && upgradeSchemaStep (database, version, rowsDropped)
                   && database.execSql ("PRAGMA user_version = " + juce::String (version + 1));
        });

    if (succeeded)
        stepsApplied += version < newestVersion ? 1 : 0;
    else if (database.lastError().isEmpty())
        database.fail ("Treppenschritt " + juce::String (version) + " nach " + juce::String (version + 1)
                       + " fehlgeschlagen");

    return succeeded;
}

bool SchemaMigration::backupBeforeMigration (int version)
{
    const auto isNewFile = queryInteger (database.handle(), "SELECT COUNT(*) FROM sqlite_master") == 0;
    if (version == 0 && isNewFile)
        return true;

    const auto& file = database.path();
    const auto copy = file.getSiblingFile (file.getFileName() + ".vor-fassung-" + juce::String (version) + ".backup");
    if (! copyLibraryTo (copy))
        return false;

    juce::Logger::writeToLog ("Database | backup before migration | from version " + juce::String (version) + " | "
                              + copy.getFullPathName());
    return true;
}

using CopyConnection = std::unique_ptr<sqlite3, int (*) (sqlite3*)>;

/** A connection for as long as a copy takes; null when the file can't be opened. */
static CopyConnection openForCopy (const juce::File& file, int flags)
{
    sqlite3* opened = nullptr;
    const auto result = sqlite3_open_v2 (file.getFullPathName().toRawUTF8(), &opened, flags, nullptr);
    CopyConnection connection (opened, sqlite3_close);
    return result == SQLITE_OK ? std::move (connection) : CopyConnection (nullptr, sqlite3_close);
}

static bool copyAllPages (sqlite3* source, sqlite3* target)
{
    auto* const backup = sqlite3_backup_init (target, "main", source, "main");
    if (backup == nullptr)
        return false;

    const auto copied = sqlite3_backup_step (backup, -1) == SQLITE_DONE;
    return sqlite3_backup_finish (backup) == SQLITE_OK && copied;
}

bool SchemaMigration::copyLibraryTo (const juce::File& copy)
{
    copy.deleteFile();
    auto target = openForCopy (copy, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE);
    if (target == nullptr)
        return database.fail ("Sicherungskopie nicht anlegbar: " + copy.getFullPathName());

    // The library's own connection holds the right to write by now, and SQLite copies nothing from such a one.
    const auto source = openForCopy (database.path(), SQLITE_OPEN_READWRITE);
    if (source != nullptr && copyAllPages (source.get(), target.get()))
        return true;

    target.reset();
    copy.deleteFile();
    return database.fail ("Sicherungskopie fehlgeschlagen: " + copy.getFullPathName());
}
