#pragma once

#include "Shell/Services.h"
#include "Song/Song.h"

/** Earlier versions knew some songs by another place. Puts what they stored where the song is looked for now. */
void takeOverFromEarlierVersions (Services& services, const SongSource& source);
