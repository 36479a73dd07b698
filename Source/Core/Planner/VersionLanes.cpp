#include "Planner/VersionLanes.h"

#include "Planner/Audibility.h"
#include "Planner/TrackMaterial.h"

#include <algorithm>
#include <set>

namespace tarnik
{

std::vector<Lane> initialLanes (const PlannerInput& input, const PlanContext& context)
{
    Lane silent;
    silent.gains.resize (static_cast<std::size_t> (context.targetBars));
    silent.sourceBars.resize (silent.gains.size());
    std::vector<Lane> lanes (input.tracks.size(), silent);

    for (int bar = 1; bar <= context.targetBars; ++bar)
    {
        // After the end of a song, the rules choose what plays, unless they may move nothing.
        const auto sourceBar = context.allowMove ? wrapSourceBar (bar, context) : ownSourceBar (bar, context);
        const auto isMaterial = sourceBar <= context.sourceBars;

        for (std::size_t i = 0; i < lanes.size(); ++i)
            lanes[i].play (bar, sourceBar, isMaterial && input.tracks[i].soundsInBar (sourceBar) ? 1.0f : 0.0f);
    }

    return lanes;
}

void sectionRoles (const PlannerInput& input, const std::vector<Lane>& lanes, std::vector<FittedSection>& sections)
{
    const auto& tracks = input.tracks;

    for (auto& section : sections)
    {
        std::set<std::string> roles;

        for (std::size_t i = 0; i < std::min (tracks.size(), lanes.size()); ++i)
            if (isAudibleWithin (tracks[i], lanes[i], section.startBar, section.endBar))
                roles.insert (tracks[i].role);

        section.roles.assign (roles.begin(), roles.end());
    }
}

} // namespace tarnik
