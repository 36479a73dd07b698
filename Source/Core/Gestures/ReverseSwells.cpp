#include "Gestures/ReverseSwells.h"

#include "Analysis/SignalLevel.h"
#include "Gestures/GestureMeasurements.h"
#include "Gestures/GestureNotes.h"
#include "Planner/TemplateFitting.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <string_view>

namespace tarnik::gestures
{

/** Whether the bars of the material can be found in the signals. */
static bool timingValid (const GesturePlanInput& input)
{
    return std::isfinite (input.sampleRate) && input.sampleRate > 0 && std::isfinite (input.secondsPerBar)
           && input.secondsPerBar > 0 && std::isfinite (input.offsetSeconds) && input.offsetSeconds >= 0;
}

/** The first sound that a track plays in a drop. */
struct SwellSource
{
    bool found = false; ///< there is one
    bool invalid = false; ///< a track was passed over because its signal is missing or damaged there
    std::uint64_t track = 0;
    double source = 0; ///< where the sound starts in the material, in bars counted from 1
    double length = 0; ///< its length in bars, at most one beat
};

/** The first sound of a track in a drop. */
static SwellSource firstSound (const GesturePlanInput& input, std::size_t track, int dropBar)
{
    constexpr auto audibleLevel = 0.001;
    constexpr SwellSource invalid { .invalid = true };

    const auto& lane = input.lanes[track];
    const auto& signal = input.tracks[track].samples;
    const auto sourceBar = playedSourceBar (lane, dropBar);

    if (sourceBar == 0)
        return {};

    const auto barLength = std::round (input.sampleRate * input.secondsPerBar);
    const auto beatLength = std::round (input.sampleRate * input.secondsPerBar * 0.25);
    const auto barStart = std::round (((sourceBar - 1) * input.secondsPerBar + input.offsetSeconds) * input.sampleRate);
    const auto signalEnd = static_cast<double> (signal.size());

    if (! (barStart < signalEnd))
        return invalid;

    const auto start = static_cast<std::int64_t> (barStart);
    const auto end = static_cast<std::int64_t> (std::min (barStart + barLength, signalEnd));
    const auto step = static_cast<std::int64_t> (std::clamp (std::round (input.sampleRate * 0.005), 1.0, barLength));

    for (auto at = start; at < end; at += step)
    {
        const auto level = rmsLevel (signal, at, std::min (at + step, end));

        if (! std::isfinite (level))
            return invalid;

        if (level <= audibleLevel)
            continue;

        // A sound late in the bar runs into the next one when the version goes on with it.
        const auto goesOn = playedSourceBar (lane, dropBar + 1) == sourceBar + 1;
        const auto available = static_cast<double> ((goesOn ? std::ssize (signal) : end) - at);

        return { .found = true,
                 .track = track,
                 .source = sourceBar + static_cast<double> (at - start) / barLength,
                 .length = std::min (available, beatLength) / barLength };
    }

    return {};
}

/** Looks for the first sound of a role in the first bar of a drop. */
static SwellSource findSwellSource (const GesturePlanInput& input, int dropBar, std::string_view role)
{
    const auto samplesPerBar = input.sampleRate * input.secondsPerBar;
    SwellSource result;

    if (! timingValid (input) || ! (samplesPerBar >= 2 && samplesPerBar <= 0x1p62))
        return result;

    for (std::size_t track = 0; track < std::min (input.tracks.size(), input.lanes.size()); ++track)
    {
        if (input.tracks[track].role != role)
            continue;

        const auto sound = firstSound (input, track, dropBar);

        if (sound.found)
            return sound;

        result.invalid |= sound.invalid;
    }

    return result;
}

void placeReverseSwell (const GesturePlanInput& input, CutSource source, Gestures& gestures)
{
    if (input.sections.empty() || input.lanes.empty())
        return;

    if (! timingValid (input))
    {
        gestures.notes.push_back ("reverse swell: invalid source timing");
        return;
    }

    const auto note = [&] (MessageNode reason)
    {
        gestures.notes.push_back (renderMessageNode (reason));
        gestures.missingSwells.push_back (std::move (reason));
    };

    for (const auto& section : input.sections)
    {
        if (! isDropLike (section.key))
            continue;

        SwellSource sound;

        for (const auto role : rolesOf (source))
            if (! sound.found)
                sound = findSwellSource (input, section.startBar, role);

        const auto at = section.startBar + sound.source - std::floor (sound.source);

        if (! sound.found)
            note (makeMessageNode (sound.invalid ? "bar {0}: no swell, invalid {1} source"
                                                 : "bar {0}: no swell, no suitable {1} source",
                                   { literalMessageNode (section.startBar), nameOf (source) }));
        else if (at <= 1)
            note (sentence ("bar {0}: no swell, no time before bar 1", section.startBar));
        else
            gestures.swells.push_back ({ sound.track, section.startBar, sound.source, sound.length, at });
    }
}

} // namespace tarnik::gestures
