#include "Planner/FillsBeforeDrops.h"

#include "Analysis/RoleKeywords.h"
#include "Analysis/TrackRole.h"
#include "Planner/TemplateFitting.h"
#include "Planner/TrackMaterial.h"
#include "Words/NoteText.h"

#include <algorithm>

namespace tarnik
{

bool PlanTrack::isFillCandidate() const
{
    const auto bars = measuredBars == 0 ? barActivity.size() : measuredBars;

    if ((role != "drums" && role != "perc" && role != "fx") || bars == 0 || 4 * activeBars > bars)
        return false;

    return holdsAnyWord (name, keywords::fillWords);
}

FillFlags collectFillFlags (const std::vector<PlanTrack>& tracks, bool on)
{
    FillFlags flags (tracks.size());

    for (std::size_t i = 0; i < tracks.size(); ++i)
        flags[i] = on && tracks[i].isFillCandidate();

    return flags;
}

/** Whether the built breakdown needs the track where it is. */
static bool belongsToBreakdown (std::size_t track, const BuildState& state)
{
    const auto holdsTrack = [&] (const std::vector<std::uint64_t>& tracks)
    { return std::find (tracks.begin(), tracks.end(), track) != tracks.end(); };

    return static_cast<int> (track) == state.breakdownLead || holdsTrack (state.breakdownCarriers)
           || holdsTrack (state.fallbackCarriers);
}

/** A passage of a fill that ends right before a drop. */
struct FillMove
{
    int startBar = 0; ///< first bar in the version
    int sourceStart = 0; ///< bar of the material that plays there
    int bars = 0; ///< length
};

/** Gives each drop one of the passages in turn. A short section before the drop gets the end of its passage. */
static std::vector<FillMove>
    planMoves (const std::vector<BarRun>& passages, const std::vector<FittedSection>& sections, int targetBars)
{
    std::vector<FillMove> moves;

    for (std::size_t i = 1; i < sections.size(); ++i)
    {
        const auto& before = sections[i - 1];
        const auto& drop = sections[i];
        const auto room = drop.startBar - before.startBar;

        if (! isDropLike (drop.key) || isDropLike (before.key) || before.endBar != drop.startBar - 1 || room <= 0
            || drop.startBar > targetBars)
            continue;

        const auto& passage = passages[moves.size() % passages.size()];
        const auto bars = std::min (passage.bars, room);
        moves.push_back ({ drop.startBar - bars, passage.firstBar + passage.bars - bars, bars });
    }

    return moves;
}

void moveFillsBeforeDrops (const PlannerInput& input,
                           const std::vector<FittedSection>& sections,
                           const FillFlags& fills,
                           const PlanContext& context,
                           BuildState& state)
{
    if (context.isLoop || ! context.allowMove || sections.size() < 2)
        return;

    std::vector<std::string> movedNames;
    const auto note = [&] (MessageNode title, const std::string& text)
    { state.notes.push_back (makeNote ("good", std::move (title), text)); };

    for (std::size_t number = 0; number < input.tracks.size(); ++number)
    {
        const auto& track = input.tracks[number];

        if (! fills[number] || track.barActivity.empty())
            continue;

        if (belongsToBreakdown (number, state))
        {
            note (sentence ("{0} stays where the breakdown needs it", track.name),
                  "The track carries or announces the breakdown. Pulling it before the drops would leave a message "
                  "standing that is no longer true.");
            continue;
        }

        const auto passages = longestRuns (track.barActivity);

        if (passages.empty())
        {
            note (sentence ("{0} has no continuous passage", track.name),
                  "The track looks like a fill but sounds in no bar. It stays as it was.");
            continue;
        }

        const auto moves = planMoves (passages, sections, context.targetBars);

        if (moves.empty())
        {
            note (sentence ("{0} finds no drop it fits before", track.name),
                  "No planned drop has a section right before it that joins without a gap and is not a drop itself. "
                  "The track stays as it was.");
            continue;
        }

        auto& lane = state.lanes[number];
        lane.silenceFrom (1, context.targetBars);

        for (const auto& move : moves)
            for (auto bar = 0; bar < move.bars; ++bar)
                lane.play (move.startBar + bar, move.sourceStart + bar, 1);

        movedNames.push_back (track.name);
    }

    if (! movedNames.empty())
        note (movedNames.size() == 1 ? sentence ("1 fill moves before the drops")
                                     : sentence ("{0} fills move before the drops", movedNames.size()),
              joinWithAnd (movedNames)
                  + ": the track's longest passage now ends on the last bar before each drop instead of sitting in the "
                    "drop. If the track has several passages of the same length, they take turns from drop to drop.");
}

} // namespace tarnik
