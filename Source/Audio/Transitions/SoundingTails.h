#pragma once

#include "Gestures/Gestures.h"
#include "Planner/ArrangementVersion.h"

#include <vector>

/** The tails of a track that are heard. Where one of its rolls plays, nothing else of it rings on.
    @param track number of the track in the version
*/
std::vector<tarnik::VersionTail> soundingTails (const tarnik::ArrangementVersion& version,
                                                const tarnik::gestures::Gestures& gestures,
                                                std::uint64_t track);

/** The tail that a clip runs into behind its last bar, with no fade between them; null where the clip ends in silence. */
const tarnik::VersionTail* tailBehind (int lastBar, const std::vector<tarnik::VersionTail>& tails);
