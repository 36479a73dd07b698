#include "Planner/BreakdownThinning.h"

#include "Planner/Audibility.h"
#include "Words/NoteText.h"

#include <algorithm>

namespace tarnik
{

/** Where both the material and the version have a breakdown: none that a rule has built, and nothing of the outro. */
static std::vector<BarRange>
    sharedBreakdowns (const PlannerInput& input, const std::vector<FittedSection>& sections, const BuildState& state)
{
    const auto barAfterBuilt = state.breakdownStart + state.breakdownBars;
    std::vector<BarRange> breakdowns;

    for (const auto& detected : input.sectionRows)
    {
        for (const auto& section : sections)
        {
            const auto firstBar = std::max (detected.startBar, section.startBar);
            const auto lastBar = std::min (detected.endBar, section.endBar);
            const auto isBuilt =
                state.breakdownStart != 0 && firstBar < barAfterBuilt && lastBar >= state.breakdownStart;
            const BarRange bars { firstBar,
                                  state.outroStart == 0 ? lastBar : std::min (lastBar, state.outroStart - 1) };

            if (section.key == "breakdown" && nameHasAnyWord (detected.label, { "breakdown" }) && ! isBuilt
                && bars.firstBar <= bars.lastBar)
                breakdowns.push_back (bars);
        }
    }

    return breakdowns;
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
                     const std::vector<FittedSection>& sections,
                     const RoleIndex& roles,
                     const PlanContext& context,
                     int level,
                     BuildState& state)
{
    if (context.isLoop)
        return;

    const auto halvesPercussion = level == 2;
    auto drums = roles.kick;
    drums.insert (drums.end(), roles.drums.begin(), roles.drums.end());
    std::vector<std::string> thinned;

    for (const auto& range : sharedBreakdowns (input, sections, state))
    {
        auto changes = false;

        if (! canFallSilent (drums, range, input.tracks, state.lanes))
            continue;

        for (const auto i : drums)
        {
            changes |= muteWithLeadIn (state.lanes[i], range);
            state.pauses.push_back ({ i, range });
        }

        if (halvesPercussion)
            for (const auto i : roles.perc)
                changes |= halveVolume (state.lanes[i], range);

        if (changes)
            thinned.push_back ("bars " + std::to_string (range.firstBar) + " to " + std::to_string (range.lastBar));
    }

    if (! thinned.empty())
        state.notes.push_back (makeNote (
            "good",
            sentence ("Breakdowns thinned out"),
            "Kick and drums drop out in " + countText (thinned.size(), "breakdown", "breakdowns") + ": "
                + joinWithCommas (thinned)
                + (halvesPercussion ? ". Percussion plays at half volume." : ". Percussion keeps the pulse.")));
}

} // namespace tarnik
