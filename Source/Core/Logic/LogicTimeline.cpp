#include "Logic/LogicTimeline.h"

#include "Logic/LogicBytes.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace tarnik
{

constexpr double largestTempo = std::numeric_limits<std::uint32_t>::max() / 10000.0;

static std::uint32_t storedTempo (double beatsPerMinute)
{
    return static_cast<std::uint32_t> (std::llround (beatsPerMinute * 10000));
}

/** The event that sets the tempo from the beginning on. */
static std::string tempoEvent (double beatsPerMinute)
{
    constexpr std::uint64_t realTimeStart = 7200000; // the first hour, in steps of half a millisecond

    std::string event (32, '\0');
    write8 (event, 0, 0x60);
    write64 (event, 4, timelineStart);
    write8 (event, 12, 0x7f);
    write32 (event, 16, storedTempo (beatsPerMinute));
    write32 (event, 20, 0x88400000);
    write32 (event, 24, realTimeStart);
    return event;
}

/** The first list of events with a number that belongs to no other object, or null. */
static LogicBlock* findSequence (LogicProjectData& project, std::uint32_t number, std::size_t smallestPayload)
{
    for (auto& block : project.blocks)
        if (block.tag == "qSvE" && read32 (block.header, 6) == number && read32 (block.header, 10) == 0
            && block.payload.size() >= smallestPayload)
            return &block;

    return nullptr;
}

static bool replaceSequenceEvents (LogicProjectData& project, std::uint32_t number, const std::string& events)
{
    auto* const sequence = findSequence (project, number, eventListEnd.size());

    if (sequence == nullptr)
        return false;

    sequence->payload.replace (0, sequence->payload.size() - eventListEnd.size(), events);
    return true;
}

/** Gives all bars four quarters. */
static bool setTimeSignature (LogicProjectData& project)
{
    constexpr std::size_t eventsSize = 80;

    auto* const sequence = findSequence (project, 1, eventsSize + eventListEnd.size());

    if (sequence == nullptr)
        return false;

    auto& payload = sequence->payload;
    write8 (payload, 11, 2); // the denominator, as a power of 2
    write8 (payload, 12, 4);
    write8 (payload, 15, 0x80); // no change of the signature follows
    payload.erase (eventsSize, payload.size() - eventsSize - eventListEnd.size());
    return true;
}

/** The first song block of at least this size, or null. */
static LogicBlock* findSong (LogicProjectData& project, std::size_t smallestPayload)
{
    for (auto& block : project.blocks)
        if (block.tag == "gnoS" && block.payload.size() >= smallestPayload)
            return &block;

    return nullptr;
}

/** Returns why that isn't possible, or nothing. */
static std::string setProjectTempo (LogicProjectData& project, double beatsPerMinute)
{
    auto* const song = findSong (project, 0);

    if (song == nullptr || writeProjectData (project).empty())
        return "timeline could not be serialized";

    for (const std::size_t place : { 110, 198, 898 })
        write32 (song->payload, place, storedTempo (beatsPerMinute));

    return {};
}

LogicTempoResult
    writeTempoMap (LogicProjectData& project, double beatsPerMinute, const std::vector<LogicMarker>& markers)
{
    LogicTempoResult result;

    if (! (beatsPerMinute > 0 && beatsPerMinute <= largestTempo))
        result.error = "tempo map has no initial point";
    else if (! replaceSequenceEvents (project, 3, tempoEvent (beatsPerMinute)))
        result.error = "tempo sequence is missing";
    else if (! setTimeSignature (project))
        result.error = "time signature sequence is missing or unsupported";

    if (! result.error.empty())
        return result;

    result.markersLeftOut = writeMarkers (project, markers, result.markerTexts);
    result.error = setProjectTempo (project, beatsPerMinute);
    return result;
}

/** Where a block tells the end of the project, or 0 when it doesn't. */
static std::size_t findSongEndField (const LogicBlock& block)
{
    const auto& payload = block.payload;

    if (block.tag != "qeSM" || objectId (block) != objectIdStep || payload.size() <= 17)
        return 0;

    const auto nameLength = paddedNameLength (payload, 16);
    const auto isThere = payload.size() >= nameLength + 82 && read16 (payload, nameLength + 28) != 0;
    return isThere ? nameLength + 78 : 0;
}

bool setSongEnd (LogicProjectData& project, std::uint64_t endTick)
{
    constexpr std::uint32_t ticksPerBar = 3840;

    auto& blocks = project.blocks;
    const auto sequence = std::find_if (blocks.begin(),
                                        blocks.end(),
                                        [] (const LogicBlock& block) { return findSongEndField (block) != 0; });
    auto* const song = findSong (project, 1088);

    if (sequence == blocks.end() || song == nullptr || endTick > 0xf0000000)
        return false;

    const auto field = findSongEndField (*sequence);
    const auto oldEnd = read32 (sequence->payload, field);

    for (const std::size_t place : { 384, 1084 })
        if (read32 (song->payload, place) != oldEnd + timelineStart)
            return false;

    const auto end = static_cast<std::uint32_t> (endTick);
    const auto newEnd = ((end + ticksPerBar - 1) / ticksPerBar + 1) * ticksPerBar;

    if (newEnd > oldEnd)
    {
        write32 (sequence->payload, field, newEnd);

        for (const std::size_t place : { 384, 1084 })
            write32 (song->payload, place, newEnd + timelineStart);
    }

    return true;
}

} // namespace tarnik
