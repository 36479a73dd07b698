#include "Logic/LogicAddedTrack.h"

#include "Logic/LogicBytes.h"
#include "Logic/LogicChannelObjects.h"
#include "Logic/LogicDrummerState.h"

#include <algorithm>
#include <set>

namespace tarnik
{

using Blocks = std::vector<LogicBlockBytes>;

constexpr std::size_t rowOrderPlace = 18;

static void add8 (std::string& bytes, std::size_t at, int change)
{
    write8 (bytes, at, static_cast<std::uint64_t> (read8 (bytes, at) + change));
}

static bool isRow (const LogicBlockBytes& block, std::uint32_t id)
{
    return block.tag == "karT" && block.bytes.size() == 93 && objectId (block) == id;
}

bool isArrangementRow (const LogicBlockBytes& block) { return isRow (block, objectIdStep); }

/** The id of the object that a row of the arrangement plays through. */
static std::uint32_t rowObject (const LogicBlockBytes& row) { return read32 (row.bytes, 42); }

static Blocks::iterator findArrangementRow (Blocks& blocks, std::uint32_t object)
{
    return std::find_if (blocks.begin(),
                         blocks.end(),
                         [=] (const LogicBlockBytes& block)
                         { return isArrangementRow (block) && rowObject (block) == object; });
}

static Blocks::iterator findObject (Blocks& blocks, std::uint32_t id)
{
    return std::find_if (blocks.begin(),
                         blocks.end(),
                         [=] (const LogicBlockBytes& block) { return block.tag == "ivnE" && objectId (block) == id; });
}

/** A new id for a track or a channel strip. */
static std::string nextTrackId (std::uint64_t& counter)
{
    ++counter;
    std::string id ("\0\x80\xA0\0\0\0\0\0", 8);

    for (int shift = 56; shift >= 0; shift -= 8)
        id += static_cast<char> (counter >> shift);

    return id;
}

/** Marks a free channel strip as used, with the settings of another one. */
static bool takeChannelStrip (Blocks& blocks, std::string_view sourceId, std::string_view newId)
{
    const auto source = findChannelStrip (blocks, sourceId);
    const auto strip = std::find_if (blocks.begin(), blocks.end(), isFreeChannelStrip);

    if (source == blocks.end() || strip == blocks.end())
        return false;

    for (const std::size_t place : { 114, 122, 159 })
        strip->bytes[place] = source->bytes[place];

    writeText (strip->bytes, stripIdPlace, newId);
    write8 (strip->bytes, 60, 1);
    write8 (strip->bytes, 61, 1);
    write8 (strip->bytes, 130, 0);
    return true;
}

static bool bumpSongObjectCounters (Blocks& blocks)
{
    const auto song =
        std::find_if (blocks.begin(), blocks.end(), [] (const LogicBlockBytes& block) { return block.tag == "gnoS"; });

    if (song == blocks.end() || song->bytes.size() <= 950)
        return false;

    auto& bytes = song->bytes;
    const auto count = read16 (bytes, 246) + 1u;
    write32 (bytes, 128, read32 (bytes, 128) + objectIdStep);
    write16 (bytes, 244, 0);
    write16 (bytes, 246, count);
    write16 (bytes, 248, 1);
    write16 (bytes, 250, count);
    add8 (bytes, 946, 1);
    add8 (bytes, 950, 1);
    return true;
}

/** Tells the objects between the instruments and the new one that there is one more. */
static void shiftOtherObjects (Blocks& blocks, std::uint32_t newId)
{
    std::set<std::size_t> audioObjects;

    for (const auto& object : listAudioChannelObjects (blocks))
        audioObjects.insert (object.block);

    for (std::size_t i = 0; i < blocks.size(); ++i)
        if (blocks[i].tag == "ivnE" && objectId (blocks[i]) >= 18 * objectIdStep && objectId (blocks[i]) < newId
            && ! audioObjects.contains (i))
            add8 (blocks[i].bytes, 118, 0x42);
}

static void patchSequencesForNewTrack (Blocks& blocks)
{
    for (auto& [tag, bytes] : blocks)
    {
        if (tag == "qeSM" && bytes.size() >= 340 && read32 (bytes, 6) == 23 && read32 (bytes, 10) == 4)
        {
            const auto nameLength = read8 (bytes, 52);
            const std::size_t place = 64u + nameLength + nameLength % 2;
            write32 (bytes, place, read32 (bytes, place) + 60);
        }

        if (tag == "qeSM" && bytes.size() > 278 && read8 (bytes, 278) >= 0xc0)
            write8 (bytes, 278, 0xc0u | ((read8 (bytes, 278) + 1u) & 0x3f));

        if (tag == "qSvE" && bytes.size() == 5332)
            for (std::size_t place = 216; place <= 216 + 80 * 63; place += 80)
                write8 (bytes, place, read8 (bytes, place) > 1 ? read8 (bytes, place) - 1u : 0x40);
    }
}

/** The number of the channel that a row of the mixer belongs to. */
static std::uint32_t channelOfRow (const LogicBlockBytes& row) { return (read32 (row.bytes, 44) - 72) / 4; }

static std::uint32_t channelOfObject (std::uint32_t id) { return ((id >> 16) - 72) / 4; }

/** Moves the new channel's row in the mixer behind those of the other audio channels. */
static void renumberChannelRows (Blocks& blocks, std::uint32_t newId)
{
    std::set<std::uint32_t> otherChannels;

    for (const auto& object : listAudioChannelObjects (blocks))
        if (object.id != newId)
            otherChannels.insert (channelOfObject (object.id));

    std::vector<std::size_t> places;
    int last = -1;

    for (std::size_t i = 0; i < blocks.size(); ++i)
    {
        if (! isRow (blocks[i], 2 * objectIdStep))
            continue;

        places.push_back (i);

        if (otherChannels.contains (channelOfRow (blocks[i])))
            last = std::max<int> (last, read8 (blocks[i].bytes, rowOrderPlace));
    }

    if (last < 0)
        return;

    Blocks rows;

    for (const auto place : places)
    {
        auto& row = rows.emplace_back (std::move (blocks[place]));
        const auto order = read8 (row.bytes, rowOrderPlace);

        if (channelOfRow (row) == channelOfObject (newId))
            write8 (row.bytes, rowOrderPlace, static_cast<std::uint64_t> (last));
        else if (order != 0 && order <= last)
            add8 (row.bytes, rowOrderPlace, -1);
    }

    std::stable_sort (rows.begin(),
                      rows.end(),
                      [] (const LogicBlockBytes& first, const LogicBlockBytes& second)
                      { return read8 (first.bytes, rowOrderPlace) < read8 (second.bytes, rowOrderPlace); });

    for (std::size_t i = 0; i < rows.size(); ++i)
        blocks[places[i]] = std::move (rows[i]);
}

/** Shows the new track above the row that ends the arrangement. */
static bool addAudioTrackRow (Blocks& blocks, std::uint32_t newId, std::string_view trackId)
{
    constexpr auto lastRowObject = 20 * objectIdStep;

    const auto source = findArrangementRow (blocks, firstAudioObjectId);
    const auto lastRow = findArrangementRow (blocks, lastRowObject);

    if (source == blocks.end() || lastRow == blocks.end())
        return false;

    for (auto& block : blocks)
        if (isArrangementRow (block) && rowObject (block) != lastRowObject)
            for (const std::size_t place : { 76, 79 })
                write8 (block.bytes, place, 0);

    auto row = *source;
    write32 (row.bytes, 42, newId);
    write8 (row.bytes, rowOrderPlace, read8 (lastRow->bytes, rowOrderPlace));
    writeText (row.bytes, 60, trackId);
    write8 (row.bytes, 76, 0x20);
    write8 (row.bytes, 79, 0x40);

    add8 (lastRow->bytes, rowOrderPlace, 1);
    blocks.insert (lastRow, std::move (row));
    return true;
}

/** The object of the new track, made from that of the last one. */
static LogicBlockBytes copyObject (const LogicBlockBytes& source, std::uint32_t newId, std::string_view stripId)
{
    auto object = source;
    auto& bytes = object.bytes;
    write32 (bytes, 8, newId);
    write32 (bytes, 52, newId >> 16);
    add8 (bytes, 118, 0x42);
    write8 (bytes, 122, 0x40);
    write8 (bytes, 132, 0x40);

    const auto link = stripLinkPlace (source);
    const auto number = read8 (source.bytes, link - 287);
    write8 (bytes, link - 287, number + 1u);
    write8 (bytes, link - 284, number);
    writeText (bytes, link, stripId);
    return object;
}

bool addAudioTrack (Blocks& blocks, std::uint64_t& idCounter, std::string& error)
{
    const auto objects = listAudioChannelObjects (blocks);
    const auto lastId = objects.empty() ? 0 : objects.back().id;
    const auto source = objects.empty() ? blocks.end() : findObject (blocks, lastId);
    const auto fail = [&] (const char* reason)
    {
        error = reason;
        return false;
    };

    if (source == blocks.end())
        return fail ("audio source track is missing");

    const auto link = stripLinkPlace (*source);

    if (! holdsBytes (source->bytes, link, stripIdSize))
        return fail ("audio track record is incomplete");

    const auto newId = lastId + objectIdStep;
    const auto stripId = nextTrackId (idCounter);
    const auto trackId = nextTrackId (idCounter);
    const auto sourceStripId = source->bytes.substr (link, stripIdSize);
    auto object = copyObject (*source, newId, stripId);

    write8 (source->bytes, 116, 0);
    add8 (source->bytes, 81, 2);
    write8 (source->bytes, 122, 0x40);

    if (! takeChannelStrip (blocks, sourceStripId, stripId))
        return fail ("free audio channel strip is missing");

    if (! bumpSongObjectCounters (blocks))
        return fail ("gnoS block is missing");

    shiftOtherObjects (blocks, newId);
    patchSequencesForNewTrack (blocks);
    blocks.insert (source + 1, std::move (object));
    renumberChannelRows (blocks, newId);

    if (! addAudioTrackRow (blocks, newId, trackId))
        return fail ("audio arrangement row is missing");

    return writeDrummerState (blocks, trackId, error);
}

} // namespace tarnik
