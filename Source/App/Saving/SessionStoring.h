#pragma once

#include "Shell/Services.h"

/** Writes a session into the library, beside what that has of other files of the song and from other windows. Returns false when
    the library refuses it. */
bool storeSession (QvxLibraryDatabase& library, const UnstoredSession& unstored);
