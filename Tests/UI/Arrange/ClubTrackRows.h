#pragma once

#include "ClubTrack.h"

namespace ClubTrack
{
/** Its 24 tracks with their sound, some with transition effects before the drops. */
std::vector<TrackViewRow> tracks();
} // namespace ClubTrack
