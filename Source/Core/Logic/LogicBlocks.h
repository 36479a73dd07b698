#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

/** The file "ProjectData" of a Logic project as a list of blocks that can be changed. */
namespace tarnik
{

/** One object of the project. */
struct LogicBlock
{
    std::string tag; ///< four letters that tell its kind
    std::string header; ///< 36 bytes; those for tag and payload length are brought up to date when the file is written
    std::string payload;
};

struct LogicProjectData
{
    std::string header; ///< 24 bytes
    std::vector<LogicBlock> blocks;
    std::string error; ///< why the file can't be used; empty when it was read completely
};

LogicProjectData parseProjectData (std::string_view image);

/** Returns the bytes of the file, or none when the project can't be written. */
std::string writeProjectData (const LogicProjectData& project);

constexpr std::size_t logicBlockHeaderSize = 36;

/** The number of a block's object, as the blocks that belong to it have it too, shifted left by 18 bits. */
std::uint32_t objectId (const LogicBlock& block);

constexpr std::uint32_t objectIdStep = 1 << 18;

/** The last 16 bytes of every list of events. */
constexpr std::string_view eventListEnd { "\xF1\0\0\0\xFF\xFF\xFF\x3F\0\0\0\0\0\0\0\0", 16 };

/** Positions in a project are told in ticks. */
constexpr double ticksPerQuarter = 960;

/** A block as one string, for changes whose places count from the start of its header. */
struct LogicBlockBytes
{
    std::string tag;
    std::string bytes;
};

std::string joinBlockBytes (const LogicBlock& block);
LogicBlock splitBlockBytes (const LogicBlockBytes& block);

std::vector<LogicBlockBytes> toBlockBytes (const LogicProjectData& project);
void fromBlockBytes (const std::vector<LogicBlockBytes>& blocks, LogicProjectData& project);

} // namespace tarnik
