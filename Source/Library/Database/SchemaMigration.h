#pragma once

#include "Database/QvxLibraryDatabase.h"

/** Lifts a library file of an older version to the present one, version by version.

    Each version is one transaction, so a file always holds a whole version. Before the first one the file is copied to a
    sibling: it keeps what the producer had if a later version goes wrong.
*/
class SchemaMigration
{
public:
    explicit SchemaMigration (QvxLibraryDatabase& database, int newestVersion = QvxLibraryDatabase::schemaVersion);

    /** Returns false when the file can't be lifted; the database's `lastError` then says why. */
    bool runMigrations();

    int stepsApplied = 0;
    int rowsDropped = 0; ///< repeated or orphaned rows that the newer tables don't allow

private:
    bool climbOneVersion();
    bool backupBeforeMigration (int version);
    bool copyLibraryTo (const juce::File& copy);

    QvxLibraryDatabase& database;
    const int newestVersion; ///< where the climb ends
};
