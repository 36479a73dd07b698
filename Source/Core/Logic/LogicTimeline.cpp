#include "Logic/LogicTimeline.h"

#include "Logic/LogicBytes.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <limits>

namespace tarnik
{

constexpr double largestNumber = std::numeric_limits<std::uint32_t>::max();

static std::uint32_t storedTempo (double beatsPerMinute)
{
    return static_cast<std::uint32_t> (std::llround (beatsPerMinute * 10000));
}

static std::string makeTempoEvent (const TempoPoint& point, double realTime)
{
    std::string event (32, '\0');
    write8 (event, 0, 0x60);
    write64 (event, 4, std::uint64_t { static_cast<std::uint32_t> (point.tick) } + timelineStart);
    write8 (event, 12, 0x7f);
    write32 (event, 16, storedTempo (point.beatsPerMinute));
    write32 (event, 20, 0x88400000);
    write32 (event, 24, static_cast<std::uint64_t> (std::llround (std::min (realTime, largestNumber))));
    return event;
}

std::string buildTempoEvents (std::vector<TempoPoint> points, int& leftOut)
{
    constexpr double realTimeStart = 7200000; // the first hour, in steps of half a millisecond
    constexpr double realTimePerMinute = 60 * 2000;

    const auto count = static_cast<int> (points.size());
    std::erase_if (points,
                   [] (const TempoPoint& point)
                   { return ! (point.beatsPerMinute > 0 && point.beatsPerMinute <= largestNumber / 10000); });
    std::stable_sort (points.begin(),
                      points.end(),
                      [] (const TempoPoint& first, const TempoPoint& second) { return first.tick < second.tick; });

    if (points.empty() || points.front().tick != 0)
    {
        leftOut = count;
        return {};
    }

    leftOut = count - static_cast<int> (points.size());
    std::string events;
    auto realTime = realTimeStart;
    auto previous = points.front();

    for (const auto& point : points)
    {
        realTime += realTimePerMinute / previous.beatsPerMinute * ((point.tick - previous.tick) / ticksPerQuarter);
        events += makeTempoEvent (point, realTime);
        previous = point;
    }

    return events;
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

static bool setTimeSignature (LogicProjectData& project, int numerator, int denominator)
{
    constexpr std::size_t eventsSize = 80;

    if (numerator < 1 || numerator > 255 || denominator < 1
        || ! std::has_single_bit (static_cast<unsigned> (denominator)))
        return false;

    auto* const sequence = findSequence (project, 1, eventsSize + eventListEnd.size());

    if (sequence == nullptr)
        return false;

    auto& payload = sequence->payload;
    write8 (payload, 11, static_cast<std::uint64_t> (std::countr_zero (static_cast<unsigned> (denominator))));
    write8 (payload, 12, static_cast<std::uint64_t> (numerator));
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

LogicTempoResult writeTempoMap (LogicProjectData& project,
                                double beatsPerMinute,
                                int numerator,
                                int denominator,
                                const std::vector<LogicMarker>& markers)
{
    LogicTempoResult result;
    const auto events = buildTempoEvents ({ { 0, beatsPerMinute } }, result.tempoPointsLeftOut);
    result.tempoEvents = events.empty() ? 0 : 1;

    if (events.empty())
        result.error = "tempo map has no initial point";
    else if (! replaceSequenceEvents (project, 3, events))
        result.error = "tempo sequence is missing";
    else if (! setTimeSignature (project, numerator, denominator))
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

/** How many bars begin before a tick. */
static std::uint32_t barsBefore (std::uint32_t endTick, std::vector<SignaturePoint> signatures)
{
    constexpr double ticksPerWholeNote = 4 * ticksPerQuarter;

    std::stable_sort (signatures.begin(),
                      signatures.end(),
                      [] (const SignaturePoint& first, const SignaturePoint& second)
                      { return first.tick < second.tick; });

    if (signatures.empty() || signatures.front().tick != 0)
        signatures.insert (signatures.begin(), SignaturePoint {});

    double bars = 0;

    for (std::size_t i = 0; i < signatures.size(); ++i)
    {
        const auto& [tick, numerator, denominator] = signatures[i];
        const auto start = static_cast<std::uint32_t> (tick);

        if (start >= endTick)
            break;

        const auto next = i + 1 < signatures.size() ? static_cast<std::uint32_t> (signatures[i + 1].tick) : endTick;
        const auto isValid = numerator >= 1 && denominator >= 1;
        const auto barLength = isValid ? numerator * ticksPerWholeNote / denominator : ticksPerWholeNote;
        bars += (static_cast<double> (std::min (next, endTick)) - start) / barLength;
    }

    return static_cast<std::uint32_t> (std::clamp (std::ceil (bars - 1e-9), 0.0, largestNumber));
}

bool setSongEnd (LogicProjectData& project, std::uint64_t endTick, std::vector<SignaturePoint> signatures)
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
    const auto bars = barsBefore (end, std::move (signatures));
    const auto endByBars = bars < 0xfffff ? (bars + 1) * ticksPerBar : 0;
    const auto newEnd = std::max (endByBars, ((end + ticksPerBar - 1) / ticksPerBar + 1) * ticksPerBar);

    if (newEnd > oldEnd)
    {
        write32 (sequence->payload, field, newEnd);

        for (const std::size_t place : { 384, 1084 })
            write32 (song->payload, place, newEnd + timelineStart);
    }

    return true;
}

} // namespace tarnik
