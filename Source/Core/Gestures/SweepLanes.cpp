#include "Gestures/SweepLanes.h"

#include "Analysis/RoleKeys.h"
#include "Gestures/GestureMeasurements.h"
#include "Gestures/GestureNotes.h"
#include "Planner/SeededDice.h"

#include <algorithm>
#include <cmath>
#include <optional>

namespace tarnik::gestures
{

/** Which of equally loud tracks carries the sweep: the smaller number. */
static int carrierRank (const GestureTrackInput& track)
{
    return track.role == "vocal" ? 0 : (track.role == "harm" || track.role == "lead" ? 1 : 2);
}

/** The levels of each track summed over some bars of the version. */
static std::vector<double> summedLevels (const GesturePlanInput& input, int firstBar, int lastBar)
{
    std::vector<double> levels (input.tracks.size());

    for (std::size_t track = 0; track < levels.size(); ++track)
        for (auto bar = firstBar; bar <= lastBar; ++bar)
            if (const auto played = playedBar (input, track, bar); played && played->level > 0)
                levels[track] += played->level;

    return levels;
}

/** The loudest track that isn't rhythm. */
static std::optional<std::size_t> findCarrier (const GesturePlanInput& input, const std::vector<double>& levels)
{
    std::optional<std::size_t> carrier;

    for (std::size_t track = 0; track < levels.size(); ++track)
    {
        if (isRhythmRole (input.tracks[track].role) || levels[track] <= 0)
            continue;

        if (! carrier || levels[track] > levels[*carrier]
            || (levels[track] == levels[*carrier]
                && carrierRank (input.tracks[track]) < carrierRank (input.tracks[*carrier])))
            carrier = track;
    }

    return carrier;
}

bool chooseSweepLanes (const GesturePlanInput& input,
                       FilterSweep& sweep,
                       std::uint64_t seed,
                       std::vector<std::string>& notes)
{
    // Measured are the bars from the second of the sweep to the first of the drop.
    const auto start = std::max (0, static_cast<int> (std::floor (sweep.at)));
    const auto end = static_cast<int> (std::ceil (sweep.at + sweep.length));
    const auto levels = summedLevels (input, start + 1, std::max (start + 1, end));
    const auto carrier = findCarrier (input, levels);

    const auto choosePeak = [&] (std::size_t track, double early, double late)
    {
        auto state = static_cast<std::uint32_t> (static_cast<int> (sweep.length) + start) * 0x85EBCA6B;
        state ^= static_cast<std::uint32_t> (track) * 0x9E3779B9;
        state ^= static_cast<std::uint32_t> (seed);
        return seed == 0 || seededRandomBelow (state, 2) == 0 ? early : late;
    };

    sweep.lanes.clear();

    for (std::size_t track = 0; track < levels.size(); ++track)
    {
        if (levels[track] <= 0)
            continue;

        if (isRhythmRole (input.tracks[track].role))
            sweep.lanes.push_back ({ track, choosePeak (track, 0.25, 0.35), 1.0 });
        else if (track == carrier)
            sweep.lanes.push_back ({ track, 0.65, 0.5 });
        else
            sweep.lanes.push_back ({ track, choosePeak (track, 0.45, 0.55), 0.85 });
    }

    if (! carrier)
        addNote (notes, static_cast<int> (sweep.at + sweep.length), "sweep without carrier");

    return carrier.has_value();
}

} // namespace tarnik::gestures
