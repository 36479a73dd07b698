#include "Planner/TrackRoles.h"

#include <initializer_list>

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

static std::vector<std::uint64_t> joinLists (std::initializer_list<const std::vector<std::uint64_t>*> lists)
{
    std::vector<std::uint64_t> tracks;

    for (const auto* list : lists)
        tracks.insert (tracks.end(), list->begin(), list->end());

    return tracks;
}

std::vector<std::uint64_t> melodicTracks (const RoleIndex& roles) { return joinLists ({ &roles.harm, &roles.vocal }); }

std::vector<std::uint64_t> rhythmTracks (const RoleIndex& roles)
{
    return joinLists ({ &roles.kick, &roles.drums, &roles.perc, &roles.bass });
}

} // namespace tarnik
