#pragma once

#include <cstdint>
#include <optional>
#include <span>

/** What the memory need of a load follows from. */
struct StemSize
{
    double seconds;
    double sampleRate;
    int channels;
};

/** Most bytes that loading these files may take at one time. Nothing when it can't be told, for a size that makes no
    sense or would not fit any machine. */
std::optional<std::uint64_t> estimateStemMemory (std::span<const StemSize> stems);

/** Tells whether a need is larger than so many percent of the memory; a share above 100 percent always is. */
bool exceedsMemoryShare (std::uint64_t neededBytes, std::uint64_t availableBytes, unsigned percent);
