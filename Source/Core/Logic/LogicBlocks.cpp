#include "Logic/LogicBlocks.h"

#include "Logic/LogicBytes.h"

#include <algorithm>
#include <limits>

namespace tarnik
{

constexpr std::size_t fileHeaderSize = 24;
constexpr std::size_t tagSize = 4;

LogicProjectData parseProjectData (std::string_view image)
{
    LogicProjectData project;

    if (image.size() < fileHeaderSize)
    {
        project.error = "ProjectData is too short";
        return project;
    }

    project.header = image.substr (0, fileHeaderSize);
    image.remove_prefix (fileHeaderSize);

    while (! image.empty())
    {
        if (image.size() < logicBlockHeaderSize)
        {
            project.error = "ProjectData block header is incomplete";
            return project;
        }

        const auto header = image.substr (0, logicBlockHeaderSize);
        const auto length = read64 (header, 28);
        image.remove_prefix (logicBlockHeaderSize);

        if (length > image.size())
        {
            project.error = "ProjectData block payload is incomplete";
            return project;
        }

        const auto payload = image.substr (0, static_cast<std::size_t> (length));
        project.blocks.push_back (
            { std::string (header.substr (0, tagSize)), std::string (header), std::string (payload) });
        image.remove_prefix (payload.size());
    }

    return project;
}

static bool isComplete (const LogicBlock& block)
{
    return block.header.size() == logicBlockHeaderSize && block.tag.size() == tagSize;
}

std::string writeProjectData (const LogicProjectData& project)
{
    if (! project.error.empty() || project.header.size() != fileHeaderSize
        || ! std::all_of (project.blocks.begin(), project.blocks.end(), isComplete))
        return {};

    auto image = project.header;

    for (const auto& block : project.blocks)
    {
        auto header = block.header;
        writeText (header, 0, block.tag);
        write64 (header, 28, block.payload.size());
        image += header;
        image += block.payload;
    }

    const auto length = image.size() - fileHeaderSize;

    if (length > std::numeric_limits<std::uint32_t>::max())
        return {};

    write32 (image, 16, length);
    return image;
}

std::uint32_t objectId (const LogicBlock& block) { return read32 (block.header, 8); }

std::string joinBlockBytes (const LogicBlock& block) { return block.header + block.payload; }

LogicBlock splitBlockBytes (const LogicBlockBytes& block)
{
    return { block.tag,
             block.bytes.substr (0, logicBlockHeaderSize),
             block.bytes.substr (std::min (logicBlockHeaderSize, block.bytes.size())) };
}

std::vector<LogicBlockBytes> toBlockBytes (const LogicProjectData& project)
{
    std::vector<LogicBlockBytes> blocks;

    for (const auto& block : project.blocks)
        blocks.push_back ({ block.tag, joinBlockBytes (block) });

    return blocks;
}

void fromBlockBytes (const std::vector<LogicBlockBytes>& blocks, LogicProjectData& project)
{
    project.blocks.clear();

    for (const auto& block : blocks)
        project.blocks.push_back (splitBlockBytes (block));
}

} // namespace tarnik
