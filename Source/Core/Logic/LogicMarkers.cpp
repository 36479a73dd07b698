/*
 * Stores markers in three places that must agree: an event list with their times, a text block for
 * each name, and the first and last time in the song block. writeMarkers looks up the blocks it
 * needs, builds events for the markers that can be stored, and makes texts from that same accepted
 * list. An event and its text find each other by a reference, four times the marker's number
 * counted from 1. Nothing is changed when a needed block is missing or no marker is accepted.
 */
#include "Logic/LogicMarkers.h"

#include "Analysis/UnicodeText.h"
#include "Logic/LogicBytes.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace tarnik
{

constexpr std::size_t textStart = 98;

// Gives two digits, the high one first: 0xE9 becomes "e9".
static std::string hexadecimalByte (char32_t value)
{
    constexpr std::string_view digits = "0123456789abcdef";
    return { digits[value >> 4 & 15], digits[value & 15] };
}

static void appendRtfChar (std::string& text, char32_t character)
{
    if (character == U'\\' || character == U'{' || character == U'}')
        text += { '\\', static_cast<char> (character) };
    else if (character >= 0x20 && character <= 0x7e)
        text += static_cast<char> (character);
    else if (character >= 0xa0 && character <= 0xff)
        text += "\\'" + hexadecimalByte (character);
    else if (character >= 0x80 && character <= 0xffff)
        text += "\\u" + std::to_string (static_cast<std::int16_t> (character)) + "?";
}

std::string markerRtf (std::string_view name)
{
    std::string text =
        R"({\rtf1\ansi\ansicpg1252\cocoartf2822
\cocoatextscaling0\cocoaplatform0{\fonttbl\f0\fnil\fcharset0 HelveticaNeue;}
{\colortbl;\red255\green255\blue255;\red255\green255\blue255;}
{\*\expandedcolortbl;;\cssrgb\c100000\c100000\c100000\c67000;}
\pard\tx560\tx1120\tx1680\tx2240\tx2800\tx3360\tx3920\tx4480\tx5040\tx5600\tx6160\tx6720\pardirnatural\partightenfactor0

\f0\fs24 \cf2 )";

    for (const auto character : decodeUtf8 (name))
        appendRtfChar (text, character);

    return text + "}";
}

static std::string makeMarkerTextPayload (std::string_view name)
{
    const auto text = markerRtf (name);
    std::string payload (textStart, '\0');
    // The total size stands here and again at 20, and both must include the 98 bytes before the
    // text.
    write32 (payload, 0, textStart + text.size());
    write32 (payload, 16, textStart);
    write32 (payload, 20, textStart + text.size());
    write32 (payload, 24, 19);
    writeText (payload, 28, "\x1B\x1B//RR");
    return payload + text;
}

/** @param reference what the marker's event calls it by */
static LogicBlock makeMarkerTextBlock (std::size_t reference, std::string_view name)
{
    std::string header (logicBlockHeaderSize, '\0');
    writeText (header, 0, "qSxT");
    // The length is given because the text holds zero bytes, at the first of which a plain literal
    // would end.
    writeText (header, 4, { "\x01\0\x20\0", 4 });
    write16 (header, 10, reference);
    writeText (header, 14, { "\xFF\xFF\xFF\xFF\xFF\xFF\xFF\xFF\x02\0\0\0\x02\0", 14 });
    return { "qSxT", header, makeMarkerTextPayload (name) };
}

/** The text blocks of markers, in their order. */
static std::vector<LogicBlock> makeMarkerTextBlocks (const std::vector<LogicMarker>& markers)
{
    std::vector<LogicBlock> blocks;

    // Counts 4, 8, 12 and so on, in step with what buildMarkerEvents writes at 16 of each event.
    for (const auto& marker : markers)
        blocks.push_back (makeMarkerTextBlock (4 * (blocks.size() + 1), marker.name));

    return blocks;
}

static bool canBeStored (const LogicMarker& marker)
{
    // Leaves room for timelineStart, so that the sum still fits into 32 bits. A position that
    // isn't a number fails both comparisons and is refused.
    constexpr auto latest = (std::numeric_limits<std::uint32_t>::max() - timelineStart) / ticksPerQuarter;
    // Without the cast, bytes of UTF-8 characters could be negative and pass for control
    // characters.
    const auto isControl = [] (char letter) { return static_cast<unsigned char> (letter) < 0x20 || letter == 0x7f; };

    return marker.quarters >= 0 && marker.quarters <= latest
           && std::none_of (marker.name.begin(), marker.name.end(), isControl);
}

static std::string buildMarkerEvents (const std::vector<LogicMarker>& markers, std::vector<LogicMarker>& accepted)
{
    constexpr std::size_t mostMarkers = 16383; // the reference of the next one wouldn't fit into 16 bits
    std::string events;

    for (const auto& marker : markers)
    {
        // A marker left out uses up no reference, so the numbers stay without gaps.
        if (accepted.size() == mostMarkers || ! canBeStored (marker))
            continue;

        accepted.push_back (marker);
        std::string event (48, '\0');
        write8 (event, 0, 0x12);
        write32 (event,
                 4,
                 static_cast<std::uint64_t> (std::llround (marker.quarters * ticksPerQuarter)) + timelineStart);
        // The marker is already in the list, so the first one gets 4.
        write32 (event, 16, 4 * accepted.size());
        write8 (event, 23, 0x88);
        write8 (event, 28, 0x01);
        write8 (event, 39, 0x88);
        events += event;
    }

    return events;
}

namespace
{
/** The places of the blocks that markers need; the number of blocks stands for a missing one. */
struct MarkerSlots
{
    std::size_t frame;
    std::size_t list;
    std::size_t freeText; ///< the text block that belongs to no marker
    std::size_t song;
};
} // namespace

static MarkerSlots findMarkerSlots (const std::vector<LogicBlock>& blocks)
{
    // Larger than any index, so a single maximum in writeMarkers tells whether one of the four is
    // missing.
    const auto missing = blocks.size();
    MarkerSlots slots { missing, missing, missing, missing };

    for (std::size_t i = 0; i < blocks.size(); ++i)
    {
        const auto& [tag, header, payload] = blocks[i];
        const auto isMarkerSequence = tag == "qSvE" && read32 (header, 6) == 22;

        // When several blocks match, the last one counts; this holds for the other slots too.
        if (isMarkerSequence && read32 (header, 10) == 0 && payload.size() == 80)
            slots.frame = i;

        if (isMarkerSequence && read32 (header, 10) == 4 && payload.size() >= eventListEnd.size())
            slots.list = i;

        // A text that starts as RTF at 98 belongs to a marker and is passed over. The size is
        // compared first because `substr` throws when its start is past the end.
        if (tag == "qSxT" && payload.size() >= 80
            && (payload.size() < textStart || ! std::string_view (payload).substr (textStart).starts_with ("{\\rtf1")))
            slots.freeText = i;

        if (tag == "gnoS" && payload.size() > 475)
            slots.song = i;
    }

    return slots;
}

int writeMarkers (LogicProjectData& project, const std::vector<LogicMarker>& markers, int& textBlocks)
{
    textBlocks = 0;
    auto& blocks = project.blocks;
    const auto slots = findMarkerSlots (blocks);

    if (std::max ({ slots.frame, slots.list, slots.freeText, slots.song }) == blocks.size())
        return static_cast<int> (markers.size());

    std::vector<LogicMarker> accepted;
    const auto events = buildMarkerEvents (markers, accepted);

    if (! accepted.empty())
    {
        blocks[slots.list].payload = events + std::string (eventListEnd);
        // These are the times of the first and last event in the order given, which is not sorted
        // here. With two markers the second is read at 96 - 48 + 4 = 52.
        write32 (blocks[slots.song].payload, 464, read32 (events, 4));
        write32 (blocks[slots.song].payload, 472, read32 (events, events.size() - 48 + 4));

        const auto texts = makeMarkerTextBlocks (accepted);
        // Comes after the other writes, since inserting moves the blocks behind this place and
        // makes their slots stale.
        blocks.insert (blocks.begin() + static_cast<std::ptrdiff_t> (slots.freeText) + 1, texts.begin(), texts.end());
        textBlocks = static_cast<int> (texts.size());
    }

    return static_cast<int> (markers.size() - accepted.size());
}

} // namespace tarnik
