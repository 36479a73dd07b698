#pragma once

#include <cstdint>
#include <string>

namespace tarnik
{

/** A stretch of an audio file that a track of a Logic project plays. */
struct LogicRegionRequest
{
    std::int32_t trackSlot = 0; ///< the audio track, counted from 1
    double start = 0; ///< in quarter notes from the start of the project
    double end = 0;
    double sourceStart = 0; ///< in seconds from the start of the file
    double sourceEnd = 0;
    std::string fileName; ///< name with extension in the project's folder of audio files, in UTF-8
    std::string container; ///< "WAV", "AIFF" or "CAF"
    std::int32_t sampleRate = 0;
    std::int32_t channels = 0;
    std::int32_t bits = 0; ///< per sample
    std::int64_t length = 0; ///< in samples
    std::int64_t byteSize = 0;
    bool flagBit = false; ///< handed on to Logic as it is
};

} // namespace tarnik
