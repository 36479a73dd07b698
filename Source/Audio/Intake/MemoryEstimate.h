#pragma once

#include "Intake/AudioLoader.h"

#include <span>

/** Most bytes that a song takes in memory, by the length of its files in seconds. */
std::uint64_t estimateStemMemory (std::span<const double> seconds, QvxAudioLoader::Mode mode);

/** Tells whether a need is larger than so many percent of the memory; a share above 100 percent always is. */
bool exceedsMemoryShare (std::uint64_t neededBytes, std::uint64_t availableBytes, unsigned percent);
