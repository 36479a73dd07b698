#pragma once

#include "Database/QvxLibraryDatabase.h"

/** Changes the tables of a library file of `version` into those of the next one, inside the caller's transaction. Rows
    that the new tables don't allow are removed and counted. */
bool upgradeSchemaStep (QvxLibraryDatabase& database, int version, int& rowsDropped);
