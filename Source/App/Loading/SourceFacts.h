#pragma once

#include "Song/Song.h"

// What is known of a song's files before they are loaded.

/** The name that a song goes by: that of the stems' folder, or of the file of a finished mix or a session. */
juce::String sourceName (const SongSource& source);

/** Tempo of the Loopcloud session that the files were rendered from; 0 for all others. */
double readLoopcloudTempoHint (const juce::StringArray& files);

/** Bytes that a song may take, and those of the computer. */
struct MemoryNeed
{
    std::uint64_t needed = 0;
    std::uint64_t available = 0;

    bool fits() const; ///< and leaves enough for everything else
    juce::String refusal() const; ///< tells the user, and the log, that it doesn't
};

/** Reads the headers of the files. Those that can't be read need nothing; the load tells about them. */
MemoryNeed estimateLoadMemory (const SongSource& source);
