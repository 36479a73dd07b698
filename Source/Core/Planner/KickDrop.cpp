#include "Planner/KickDrop.h"

#include "Planner/Audibility.h"
#include "Words/NoteText.h"

#include <algorithm>

namespace tarnik
{

/** The first bar of the drop that the material prepares least; 0 when all are prepared. */
static int leastPreparedDrop (const std::vector<TransitionRow>& rows, int targetBars)
{
    const TransitionRow* least = nullptr;

    for (const auto& row : rows)
        if (row.text == "Drop" && ! row.flag && row.bar >= 2 && row.bar <= targetBars
            && (least == nullptr || lessNanLast (row.value, least->value)))
            least = &row;

    return least == nullptr ? 0 : least->bar;
}

int dropKickBeforeDrops (const PlannerInput& input,
                         const RoleIndex& roles,
                         const PlanContext& context,
                         BuildState& state)
{
    const auto drop = leastPreparedDrop (input.transitionRows, context.targetBars);

    if (context.isLoop || drop == 0)
        return 0;

    const auto bar = drop - 1;
    std::vector<std::uint64_t> kicks;

    for (const auto i : roles.kick)
        if (isAudibleAt (input.tracks[i], state.lanes[i], bar))
            kicks.push_back (i);

    if (kicks.empty())
        return 0;

    for (const auto i : kicks)
        state.lanes[i].setGain (bar, 0);

    state.notes.push_back ({ "good",
                             "Kick removed before drop at bar " + std::to_string (bar),
                             "At " + barTimeText (bar, context.secondsPerBar) + ", "
                                 + joinTrackNames (input.tracks, kicks)
                                 + " drop out for one bar before the drop at bar " + std::to_string (drop) + "." });
    return bar;
}

} // namespace tarnik
