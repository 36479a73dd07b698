#pragma once

#include "Logic/LogicBlocks.h"
#include "Logic/LogicBytes.h"

#include <stdexcept>

/** Projects with every block that the program looks for, in place of those that Logic saves. */
namespace LogicTemplate
{
using namespace tarnik;

/** A block with a payload of zeros.
    @param first the header's number at byte 6
    @param second the one at byte 10
*/
inline LogicBlock makeBlock (const std::string& tag, std::uint32_t first, std::uint32_t second, std::size_t size)
{
    LogicBlock block { tag, std::string (logicBlockHeaderSize, '\0'), std::string (size, '\0') };
    write32 (block.header, 6, first);
    write32 (block.header, 10, second);
    return block;
}

inline LogicBlock makeObject (const std::string& tag, std::uint32_t id, std::size_t size)
{
    auto block = makeBlock (tag, 0, 0, size);
    write32 (block.header, 8, id);
    return block;
}

/** A list of events that holds none, or only empty ones. */
inline LogicBlock makeSequence (std::uint32_t first, std::uint32_t second, std::size_t size)
{
    auto block = makeBlock ("qSvE", first, second, size - eventListEnd.size());
    block.payload += eventListEnd;
    return block;
}

inline LogicBlock makeSong()
{
    auto song = makeBlock ("gnoS", 0, 0, 1200);
    for (const std::size_t place : { 384, 1084 })
        write32 (song.payload, place, 529920);
    for (const std::size_t place : { 110, 198, 898 })
        write32 (song.payload, place, 1200000);
    return song;
}

/** The id of the channel strip of an audio track. */
inline std::string stripId (int track)
{
    std::string id (16, 'S');
    id.back() = static_cast<char> ('0' + track);
    return id;
}

/** An object that an audio track plays through. */
inline LogicBlock makeAudioObject (int track)
{
    const std::string name = "Audio " + std::to_string (track);
    auto object = makeObject ("ivnE", static_cast<std::uint32_t> (22 + track) << 18, 471);
    write16 (object.payload, 158, name.size());
    writeText (object.payload, 160, name);
    write8 (object.payload, 168, static_cast<std::uint64_t> (track));
    writeText (object.payload, 168 + 287, stripId (track));
    return object;
}

inline LogicBlock makeStrip (const std::string& id)
{
    auto strip = makeBlock ("OCuA", 0, 0, 169);
    write16 (strip.payload, 112 - 36, 0xf7ab);
    if (! id.empty())
    {
        write16 (strip.payload, 24, 0x101);
        writeText (strip.payload, 189 - 36, id);
    }
    return strip;
}

inline LogicBlock makeArrangementRow (std::uint32_t object, int order)
{
    auto row = makeObject ("karT", 1 << 18, 57);
    write8 (row.header, 18, static_cast<std::uint64_t> (order));
    write32 (row.payload, 6, object);
    return row;
}

inline LogicBlock makeChannelRow (std::uint32_t object, int order)
{
    auto row = makeObject ("karT", 2 << 18, 57);
    write8 (row.header, 18, static_cast<std::uint64_t> (order));
    write32 (row.payload, 8, object >> 16);
    return row;
}

/** The list of all events on tracks, with the length of the project. */
inline LogicBlock makeArrangement()
{
    auto sequence = makeBlock ("qeSM", 23, 4, 310);
    write16 (sequence.payload, 16, 4);
    write16 (sequence.payload, 32, 180);
    write32 (sequence.payload, 82, 491520);
    return sequence;
}

inline LogicBlock makeDrummerSettings()
{
    const std::string text = R"({"tracks":{"FIRST":{"keepDrumKit":true}},"autoSelectRegions":false})";
    auto block = makeBlock ("MneG", 0, 0, 36);
    write32 (block.payload, 0, 36 + text.size());
    write32 (block.payload, 28, text.size());
    block.payload += text;
    return block;
}

/** A project with one or two audio tracks and room for 64. */
inline LogicProjectData make (int audioTracks)
{
    LogicProjectData project;
    project.header = { "\x23\x47\xC0\xAB\xCF\x09\x03\0\x04\0\0\0\x01\0\x08\0\0\0\0\0\0\0\0\0", 24 };
    auto& blocks = project.blocks;
    blocks = { makeSong(),
               makeSequence (3, 0, 48),
               makeSequence (1, 0, 96),
               makeSequence (22, 0, 80),
               makeSequence (22, 4, 16),
               makeBlock ("qSxT", 0, 0, 98),
               makeObject ("ivnE", 0x500000, 100),
               makeObject ("ivnE", 0x580000, 100) };

    for (int track = 1; track <= audioTracks; ++track)
        blocks.push_back (makeAudioObject (track));

    for (int strip = 1; strip <= 64; ++strip)
        blocks.push_back (makeStrip (strip <= audioTracks ? stripId (strip) : ""));

    blocks.push_back (makeArrangementRow (0x580000, 1));
    for (int track = 1; track <= audioTracks; ++track)
        blocks.push_back (makeArrangementRow (static_cast<std::uint32_t> (22 + track) << 18, 1 + track));
    blocks.push_back (makeArrangementRow (0x500000, 2 + audioTracks));

    for (int channel = 0; channel < 6; ++channel)
        blocks.push_back (makeChannelRow (static_cast<std::uint32_t> (23 + channel) << 18, 1 + channel));

    blocks.push_back (makeArrangement());
    blocks.push_back (makeSequence (0, 4, 16));
    blocks.push_back (makeDrummerSettings());
    blocks.push_back (makeBlock ("OgnS", 0, 0, 0));
    return project;
}

/** A project with one region, from which others are copied. */
inline LogicProjectData makeRegionPrototype()
{
    auto project = make (1);
    auto file = makeBlock ("lFuA", 0, 0, 520);
    write16 (file.payload, 8, 7);
    writeText (file.payload, 480, "EVAW");

    auto events = makeObject ("qSvE", 1 << 18, 80);
    write32 (events.payload, 0, 36);
    write32 (events.payload, 4, 34560);
    write8 (events.payload, 20, 1);
    events.payload += eventListEnd;

    project.blocks.insert (project.blocks.end(), { file, makeBlock ("gRuA", 0, 0, 260), events });
    return project;
}

/** The first block with a tag. */
inline LogicBlock& find (LogicProjectData& project, std::string_view tag)
{
    for (auto& block : project.blocks)
        if (block.tag == tag)
            return block;

    throw std::out_of_range (std::string (tag));
}

inline std::vector<LogicBlock> findAll (const LogicProjectData& project, std::string_view tag)
{
    std::vector<LogicBlock> found;
    for (const auto& block : project.blocks)
        if (block.tag == tag)
            found.push_back (block);
    return found;
}
} // namespace LogicTemplate
