#pragma once

#include "Analysis/AnalysisTrack.h"

/** A role that the user chose for a track. */
struct RoleChange
{
    int track; ///< place among the active ones
    int role; ///< place in `tarnik::roleKeys`
};

/** Tracks that don't exist are skipped. */
void changeRoles (std::vector<tarnik::AnalysisTrack>& tracks, const std::vector<RoleChange>& changes);

/** The role of a track, and whether its name or the user gave it. */
struct TrackRole
{
    std::string role;
    bool isGiven;
};

std::vector<TrackRole> rolesOf (const std::vector<tarnik::AnalysisTrack>& tracks);
void giveRolesBack (std::vector<tarnik::AnalysisTrack>& tracks, const std::vector<TrackRole>& roles);
