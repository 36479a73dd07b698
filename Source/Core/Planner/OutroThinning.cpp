#include "Planner/OutroThinning.h"

#include "Planner/Audibility.h"
#include "Planner/TrackRoles.h"
#include "Words/NoteText.h"

#include <algorithm>

namespace tarnik
{

int outroStartBar (const std::vector<FittedSection>& sections,
                   const StructureTriggers& triggers,
                   bool rebuild,
                   int targetBars)
{
    if (! (triggers.endingStaysFull || rebuild) || targetBars < 64)
        return 0;

    const auto outro = std::find_if (sections.begin(),
                                     sections.end(),
                                     [] (const FittedSection& section) { return section.key == "outro"; });
    return outro == sections.end() ? 0 : outro->startBar;
}

/** Whether an outro goes on without these tracks from a bar on. What rings out in its last phrase may be all that is left. */
static bool canDropOut (const std::vector<PlanTrack>& tracks,
                        const std::vector<std::uint64_t>& numbers,
                        int fromBar,
                        const PlanContext& context,
                        const BuildState& state)
{
    constexpr auto barsToRingOut = 4;
    return canFallSilent (numbers,
                          { fromBar, std::max (fromBar, context.targetBars - barsToRingOut) },
                          tracks,
                          state.lanes);
}

/** Silences tracks from a bar to the end, and says which of them played until then. The last that can be heard stay. */
static std::string dropOut (const std::vector<PlanTrack>& tracks,
                            const std::vector<std::uint64_t>& numbers,
                            int fromBar,
                            const PlanContext& context,
                            BuildState& state)
{
    if (! canDropOut (tracks, numbers, fromBar, context, state))
        return "";

    std::vector<std::uint64_t> heard;

    for (const auto number : numbers)
    {
        if (state.lanes[number].gainAt (fromBar - 1) > 0)
            heard.push_back (number);

        state.lanes[number].silenceFrom (fromBar, context.targetBars);
    }

    return heard.empty() || fromBar > context.targetBars
               ? ""
               : "Bar " + std::to_string (fromBar) + ": " + joinTrackNames (tracks, heard) + " drop out. ";
}

void thinOutro (const PlannerInput& input, const RoleIndex& roles, const PlanContext& context, BuildState& state)
{
    const auto& tracks = input.tracks;
    const auto start = state.outroStart;

    if (start == 0)
        return;

    auto melody = melodicTracks (roles);
    melody.insert (melody.end(), roles.fx.begin(), roles.fx.end());

    // The stages leave the rhythm for last. Where it ends before the melody does, the song thins out by itself.
    if (! canDropOut (tracks, melody, start, context, state))
    {
        state.outroStart = 0;
        return;
    }

    auto drums = roles.drums;
    std::vector<std::uint64_t> hats;

    for (const auto i : roles.perc)
        (nameHasAnyWord (tracks[i].name, { "hat", "hh", "shaker" }) ? hats : drums).push_back (i);

    auto stages = dropOut (tracks, melody, start, context, state);
    stages += dropOut (tracks, drums, start + 8, context, state);
    stages += dropOut (tracks, roles.bass, start + 16, context, state);

    for (const auto i : hats)
        for (auto bar = start + 16; bar <= context.targetBars; ++bar)
            if (state.lanes[i].gainAt (bar) > 0)
                state.lanes[i].setGain (bar, 0.4f);

    const auto wasAsked = input.triggers.endingStaysFull;
    state.notes.push_back (makeNote (
        wasAsked ? "bad" : "good",
        sentence ("Outro from bar {0}", start),
        "From " + barTimeText (start, context.secondsPerBar) + ", the track thins out in stages. " + stages
            + "Ends at bar " + std::to_string (context.targetBars) + " ("
            + barTimeText (context.targetBars + 1, context.secondsPerBar) + ")."
            + (wasAsked ? ""
                        : " The ending already thinned out. This outro was added because you asked for a rebuild.")));
}

} // namespace tarnik
