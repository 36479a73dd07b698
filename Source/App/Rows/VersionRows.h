#pragma once

#include "Kit/ViewRecords.h"
#include "Planner/ArrangementVersion.h"
#include "Song/Song.h"

// A version, as the views show it.

/** Its sections on the ruler. */
std::vector<RulerSection> versionSectionRows (const std::vector<tarnik::FittedSection>& sections);

/** One row for each active track, with what it plays in the version. The pictures come from `versionTrackWaves`. */
std::vector<TrackViewRow> proposalTrackRows (const Song& song, const tarnik::ArrangementVersion& version);

/** Where material plays that came from elsewhere; each range ends with the first bar that no longer belongs to it. */
std::vector<juce::Range<int>> movedBarRanges (const tarnik::ArrangementVersion& version);

/** The same as parts of the length, 0 to 1. */
std::vector<std::pair<float, float>> movedBarSpans (const tarnik::ArrangementVersion& version);
