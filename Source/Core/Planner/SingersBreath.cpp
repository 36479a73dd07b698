#include "Planner/SingersBreath.h"

#include <algorithm>

namespace tarnik
{

std::optional<double> findBreath (const PlanTrack& track, int sourceBar, const PlanContext& context, int barsAfter)
{
    if (track.role != "vocal" || context.isLoop)
        return {};

    const auto softSound = 0.15 / context.secondsPerBar; // with which words begin and end
    const auto firstPlace = sourceBar - 1.0;
    const auto lastPlace = sourceBar + barsAfter + softSound;
    TrackPause longest;

    for (auto pause = std::ranges::upper_bound (track.pauses, firstPlace, {}, &TrackPause::end);
         pause != track.pauses.end() && pause->start < lastPlace;
         ++pause)
    {
        const auto start = std::max (pause->start, firstPlace);
        const auto end = std::min (pause->end, lastPlace);

        if (end - start > longest.end - longest.start)
            longest = { start, end };
    }

    if (longest.end == 0)
        return {};

    const auto margin = std::min (softSound, (longest.end - longest.start) / 2);
    const auto breath = std::clamp (1.0 * sourceBar, longest.start + margin, longest.end - margin);
    return std::clamp (breath - sourceBar, 1.0 - sourceBar, 1.0 * barsAfter);
}

std::vector<VersionBreath>
    collectBreaths (const std::vector<PlanTrack>& tracks, const std::vector<Lane>& lanes, const PlanContext& context)
{
    std::vector<VersionBreath> breaths;

    for (std::size_t i = 0; i < std::min (tracks.size(), lanes.size()); ++i)
    {
        const auto& lane = lanes[i];
        auto earliest = 1.0;

        for (int bar = 1; bar <= context.targetBars + 1; ++bar)
        {
            const auto enters = lane.gainAt (bar) > 0;
            const auto leaves = lane.gainAt (bar - 1) > 0;
            const auto following = leaves ? lane.sourceBarAt (bar - 1) + 1 : 1;
            const auto sourceBar = enters ? lane.sourceBarAt (bar) : following;

            if (enters ? sourceBar == following : ! leaves)
                continue;

            const auto barsAfter = bar <= context.targetBars ? 1 : 0;
            const auto breath = findBreath (tracks[i], sourceBar, context, barsAfter).value_or (0);
            earliest = std::max (earliest, bar + breath);

            if (earliest != bar)
                breaths.push_back ({ i, bar, earliest });
        }
    }

    return breaths;
}

} // namespace tarnik
