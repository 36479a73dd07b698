#pragma once

#include "Gestures/Gestures.h"
#include "Kit/ViewRecords.h"
#include "Planner/ArrangementVersion.h"
#include "Song/Song.h"

/** Marks the transitions of a version in the rows of its tracks: one list for each active track. */
std::vector<std::vector<TransitionBadge>> versionTransitionBadges (const Song& song,
                                                                   const tarnik::gestures::Gestures& gestures,
                                                                   const tarnik::ArrangementVersion& version);
