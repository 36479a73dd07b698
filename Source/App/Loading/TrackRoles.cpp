#include "Loading/TrackRoles.h"

#include "Rows/MaterialRows.h"

void changeRoles (std::vector<tarnik::AnalysisTrack>& tracks, const std::vector<RoleChange>& changes)
{
    const auto active = tarnik::activeTrackIndices (tracks);

    for (const auto& change : changes)
    {
        if (change.track < 0 || change.track >= (int) active.size())
            continue;

        auto& track = tracks[active[(size_t) change.track]];
        track.role = roleKeyFromIndex (change.role).toStdString();
        track.roleMatched = true;
    }
}

std::vector<TrackRole> rolesOf (const std::vector<tarnik::AnalysisTrack>& tracks)
{
    std::vector<TrackRole> roles;

    for (const auto& track : tracks)
        roles.push_back ({ track.role, track.roleMatched });

    return roles;
}

void giveRolesBack (std::vector<tarnik::AnalysisTrack>& tracks, const std::vector<TrackRole>& roles)
{
    for (size_t i = 0; i < std::min (tracks.size(), roles.size()); ++i)
    {
        tracks[i].role = roles[i].role;
        tracks[i].roleMatched = roles[i].isGiven;
    }
}
