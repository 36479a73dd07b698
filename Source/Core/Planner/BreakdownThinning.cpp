#include "Planner/BreakdownThinning.h"

#include "Words/NoteText.h"

#include <algorithm>

namespace tarnik
{

/** The bars of a detected section that may be thinned: none where a breakdown has been built, none in the outro. */
static BarRange rangeToThin (const SectionSummary& section, const PlanContext& context, const BuildState& state)
{
    const auto lastBar = std::min (section.endBar, context.targetBars);
    const auto barAfterBreakdown = state.breakdownStart + state.breakdownBars;

    if (state.breakdownStart != 0 && section.startBar < barAfterBreakdown && lastBar >= state.breakdownStart)
        return {};

    return { section.startBar, state.outroStart == 0 ? lastBar : std::min (lastBar, state.outroStart - 1) };
}

/** Silences a range, and one or two bars that would play alone right before it. Returns whether anything changed. */
static bool muteWithLeadIn (Lane& lane, const BarRange& range)
{
    auto firstBar = range.firstBar;

    while (range.firstBar - firstBar < 3 && lane.gainAt (firstBar - 1) > 0)
        --firstBar;

    // Three bars or more are a passage of their own.
    if (range.firstBar - firstBar == 3)
        firstBar = range.firstBar;

    const auto changes = lane.playsWithin (firstBar, range.lastBar);
    lane.silenceFrom (firstBar, range.lastBar);
    return changes;
}

static bool halveVolume (Lane& lane, const BarRange& range)
{
    for (auto bar = range.firstBar; bar <= range.lastBar; ++bar)
        lane.setGain (bar, lane.gainAt (bar) * 0.5f);

    return lane.playsWithin (range.firstBar, range.lastBar);
}

void thinBreakdowns (const PlannerInput& input,
                     const RoleIndex& roles,
                     const PlanContext& context,
                     int level,
                     BuildState& state)
{
    if (context.isLoop)
        return;

    const auto halvesPercussion = level == 2;
    std::vector<std::string> thinned;

    for (const auto& section : input.sectionRows)
    {
        const auto range = rangeToThin (section, context, state);

        if (! nameHasAnyWord (section.label, { "breakdown" }) || range.firstBar > range.lastBar)
            continue;

        auto changes = false;

        for (const auto* list : { &roles.kick, &roles.drums })
            for (const auto i : *list)
                changes |= muteWithLeadIn (state.lanes[i], range);

        if (halvesPercussion)
            for (const auto i : roles.perc)
                changes |= halveVolume (state.lanes[i], range);

        if (changes)
            thinned.push_back ("bars " + std::to_string (range.firstBar) + " to " + std::to_string (range.lastBar));
    }

    if (! thinned.empty())
        state.notes.push_back (
            { "good",
              "Breakdowns thinned out",
              "Kick and drums drop out in " + countText (thinned.size(), "breakdown", "breakdowns") + ": "
                  + joinWithCommas (thinned)
                  + (halvesPercussion ? ". Percussion plays at half volume." : ". Percussion keeps the pulse.") });
}

} // namespace tarnik
