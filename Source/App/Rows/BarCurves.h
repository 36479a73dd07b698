#pragma once

#include "Planner/ArrangementVersion.h"
#include "Song/Song.h"

// Curves with one value from 0 to 1 for each bar. They are empty when there is nothing to draw.

/** How loud the bars of a song are, from the quietest at 0 to the loudest at 1; 0.5 when there is no difference. */
std::vector<float> normaliseBarEnergy (const std::vector<tarnik::sections::FeatureRecord>& bars);

/** The same for a version, by the gains of its tracks. */
std::vector<float> proposalEnergyCurve (const tarnik::ArrangementVersion& version);

/** The mean gain of a version's tracks, which may go beyond 1. */
std::vector<float> proposalMeanGainCurve (const tarnik::ArrangementVersion& version);

/** How many of the active tracks sound in the song as it arrived. Loops are laid out as a version plays them. */
std::vector<float> originalEnergyCurve (const Song& song, const tarnik::ArrangementVersion& version);
