#include "Planner/TrackRoles.h"

#include <utility>

namespace tarnik
{

static std::vector<std::uint64_t>* listForRole (RoleIndex& roles, const std::string& role)
{
    const std::pair<const char*, std::vector<std::uint64_t>*> lists[] {
        { "kick", &roles.kick }, { "drums", &roles.drums }, { "perc", &roles.perc }, { "bass", &roles.bass },
        { "harm", &roles.harm }, { "vocal", &roles.vocal }, { "fx", &roles.fx },
    };

    for (const auto& [key, list] : lists)
        if (role == key)
            return list;

    return nullptr;
}

RoleIndex addRoleIndex (const PlannerInput& input)
{
    RoleIndex roles;

    for (std::size_t i = 0; i < input.tracks.size(); ++i)
        if (auto* list = listForRole (roles, input.tracks[i].role))
            list->push_back (i);

    return roles;
}

std::vector<std::uint64_t> melodicTracks (const RoleIndex& roles)
{
    auto tracks = roles.harm;
    tracks.insert (tracks.end(), roles.vocal.begin(), roles.vocal.end());
    return tracks;
}

} // namespace tarnik
