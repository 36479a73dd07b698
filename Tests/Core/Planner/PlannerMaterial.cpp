#include "PlannerMaterial.h"

#include "Numbers/NumberText.h"
#include "Planner/VersionLanes.h"

#include <algorithm>

namespace tarnik
{

PlannerMaterial::PlannerMaterial (int bars)
{
    input.sourceBars = static_cast<std::uint64_t> (bars);
    input.secondsPerBar = 2;
    input.templateFixed = true;
    input.tracks.reserve (100); // tests keep references to the tracks that they add

    context.sourceBars = bars;
    context.targetBars = bars;
    context.secondsPerBar = 2;
    context.allowMove = true;
    context.dice = &dice;
}

PlanTrack& PlannerMaterial::addTrack (const std::string& role,
                                      const std::string& name,
                                      const std::function<double (int)>& levelAt)
{
    PlanTrack track;
    track.key = name + "#" + std::to_string (input.tracks.size());
    track.name = name;
    track.role = role;
    track.measuredBars = input.sourceBars;

    auto& trackLevels = levels.emplace_back();
    auto& trackActivity = activities.emplace_back();
    auto runs = 0;

    for (int bar = 1; bar <= static_cast<int> (input.sourceBars); ++bar)
    {
        const auto level = levelAt (bar);
        runs += level > 0 && (trackActivity.empty() || trackActivity.back() == 0) ? 1 : 0;
        track.activeBars += level > 0 ? 1 : 0;
        track.levelHigh = std::max (track.levelHigh, level);
        trackLevels.push_back (static_cast<float> (level));
        trackActivity.push_back (level > 0 ? 2 : 0);
    }

    track.meanRunBars = runs == 0 ? 0 : static_cast<double> (track.activeBars) / runs;
    track.barLevels = trackLevels;
    track.barActivity = trackActivity;
    ++input.analysisTrackCount;
    return input.tracks.emplace_back (track);
}

BuildState PlannerMaterial::startBuild() const
{
    BuildState state;
    state.lanes = initialLanes (input, context);
    return state;
}

void PlannerMaterial::rollDice (std::int64_t seed)
{
    context.seed = seed;
    dice = SeededDice::withSeed (seed);
}

int PlannerMaterial::throwCount() const
{
    auto state = SeededDice::withSeed (dice.seed).state;
    auto count = 0;

    for (; state != dice.state; ++count)
        seededRandomBelow (state, 1);

    return count;
}

std::function<double (int)> playsIn (std::vector<BarRange> ranges, double level)
{
    return [=] (int bar)
    {
        const auto holdsBar = [=] (const BarRange& range) { return range.firstBar <= bar && bar <= range.lastBar; };
        return std::any_of (ranges.begin(), ranges.end(), holdsBar) ? level : 0;
    };
}

std::function<double (int)> playsAlways (double level)
{
    return [=] (int) { return level; };
}

std::vector<FittedSection> makeSections (const std::vector<SectionOutline>& outlines)
{
    std::vector<FittedSection> sections;
    int start = 1;

    for (const auto& [key, bars, energy] : outlines)
    {
        sections.push_back ({ key, start, start + bars - 1, bars, energy, {} });
        start += bars;
    }

    return sections;
}

std::string playedBars (const Lane& lane)
{
    std::string text;

    for (int bar = 1; lane.hasBar (bar); ++bar)
    {
        const auto gain = lane.gainAt (bar);
        const auto first = bar;

        if (! (gain > 0))
            continue;

        while (lane.gainAt (bar + 1) == gain)
            ++bar;

        text += (text.empty() ? "" : " ") + std::to_string (first) + "-" + std::to_string (bar);

        if (gain != 1)
            text += "x" + numberToString (roundToDecimals (static_cast<double> (gain), 3));
    }

    return text;
}

std::string allNotes (const std::vector<ProposalNote>& notes)
{
    std::string text;

    for (const auto& note : notes)
        text += note.level + " | " + note.title + " | " + note.text + "\n";

    return text;
}

std::string outcomeOf (const BuildState& state)
{
    std::string text;

    for (const auto& lane : state.lanes)
        text += playedBars (lane) + "\n";

    return text + allNotes (state.notes);
}

} // namespace tarnik
