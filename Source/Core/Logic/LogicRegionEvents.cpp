/*
 * Turns a region request into an 80-byte event by overwriting fields of an existing one, such as
 * findRegionEvent returns; the other bytes stay as they were. buildRegionEvent needs two facts
 * about the track: its position among the tracks and the reference of the object it plays through.
 * It expects a request that validateAudioRegion has accepted, with slots counted from 1.
 * findArrangeAudioSequence separately locates an event block in the project.
 */
#include "Logic/LogicRegionEvents.h"

#include "Logic/LogicBytes.h"
#include "Logic/LogicChannelObjects.h"
#include "Logic/LogicRegionChecks.h"

#include <cmath>

namespace tarnik
{

LogicSourceRange::LogicSourceRange (const LogicRegionRequest& request)
    : start (std::llround (request.sampleRate * request.sourceStart)),
      length (std::llround ((request.sourceEnd - request.sourceStart) * request.sampleRate))
{
}

std::string findRegionEvent (std::string_view events)
{
    constexpr std::size_t eventSize = 80;
    constexpr std::uint32_t regionEventKind = 36;

    // Moves on by 4 bytes rather than by whole events, so a match may begin at any multiple of 4.
    // Byte 20 is where buildRegionEvent puts the track's position.
    for (std::size_t at = 0; holdsBytes (events, at, eventSize); at += 4)
        if (read32 (events, at) == regionEventKind && read32 (events, at + 4) >= regionTimelineStart
            && read8 (events, at + 20) >= 1 && read8 (events, at + 20) <= 63)
            return std::string (events.substr (at, eventSize));

    return {};
}

/** The place of an audio track among all tracks, counted from 1; 0 when there is no such track. */
static int findTrackOrdinal (const LogicProjectData& project, int slot)
{
    int tracks = 0;
    int audioTracks = 0;

    for (const auto& block : project.blocks)
    {
        if (block.tag != "karT" || objectId (block) != objectIdStep || block.payload.size() != 57)
            continue;

        const auto object = read32 (block.payload, 6);

        // Tracks of this object don't count towards the position.
        if (object == 20 * objectIdStep)
            continue;

        ++tracks;

        // With objects 20, 5, 23 and 24 times objectIdStep, slot 2 gives 3: the first is skipped,
        // the second counts as a track but not as an audio one.
        if (object >= firstAudioObjectId && object % objectIdStep == 0 && ++audioTracks == slot)
            return tracks;
    }

    return 0;
}

/** What events call the object by that an audio track plays through; 0 when there is none. */
static std::uint32_t findChannelReference (const LogicProjectData& project, int slot)
{
    // Slot 1 has the first audio id and slot 3 the one two steps higher; a slot below 1 would give
    // an id before the first.
    const auto id = firstAudioObjectId + (static_cast<std::uint32_t> (slot) - 1) * objectIdStep;

    for (const auto& block : project.blocks)
        if (block.tag == "ivnE" && objectId (block) == id)
            return read32 (block.header, 10);

    return 0;
}

bool buildRegionEvent (const LogicProjectData& project,
                       const LogicRegionRequest& request,
                       std::uint32_t number,
                       std::string& event,
                       std::string& reason)
{
    constexpr std::uint32_t largestRegionNumber = 0x3fff; // numbers of objects have 14 bits

    const auto ordinal = findTrackOrdinal (project, request.trackSlot);
    const auto channel = findChannelReference (project, request.trackSlot);

    if (number > largestRegionNumber)
    {
        reason = "audio region number exceeds Logic limits";
        return false;
    }

    if (ordinal == 0 || channel == 0)
    {
        reason = "audio track is missing";
        return false;
    }

    const auto tick = std::llround (request.start * ticksPerQuarter);
    const LogicSourceRange source (request);

    // Checked on 64-bit values, because write32 would silently drop the higher bits. This is the
    // last test before the first write, so a refused request leaves the event unchanged.
    if (tick > latestRegionTick || source.start < 0 || source.length < 1 || source.length > 0xffffffff)
    {
        reason = "audio region time is out of range";
        return false;
    }

    write32 (event, 4, static_cast<std::uint64_t> (tick) + regionTimelineStart);
    // Replaces the lowest bit and keeps the other seven: 0x85 without the flag becomes 0x84.
    write8 (event, 12, (read8 (event, 12) & 0xfeu) | (request.flagBit ? 1u : 0u));
    write32 (event, 16, channel);
    write8 (event, 20, static_cast<std::uint64_t> (ordinal));
    write32 (event, 44, number * 4);
    return true;
}

LogicBlock* findArrangeAudioSequence (LogicProjectData& project)
{
    // Once set, this stays set, so other blocks may stand between the "qeSM" block that fits and
    // the "qSvE" block returned.
    bool isNext = false;

    for (auto& block : project.blocks)
    {
        if (objectId (block) != objectIdStep)
            continue;

        if (isNext && block.tag == "qSvE")
            return &block;

        if (block.tag == "qeSM" && block.payload.size() >= 56)
        {
            // The size stands behind a name of varying length: a name of 5 bytes takes 6, which
            // puts it at 34.
            const auto nameLength = paddedNameLength (block.payload, 16);
            const auto size = read16 (block.payload, nameLength + 28);
            isNext = isNext || (size != 0 && size % 60 == 0);
        }
    }

    // A pointer returned above leads into the project's own list and is valid until blocks are
    // added or removed; null means that none was found.
    return nullptr;
}

} // namespace tarnik
