#pragma once

#include "Kit/ViewRecords.h"

// A house track of 128 bars with two drops, as the arrangement view gets it.

std::vector<RulerSection> exampleSections();

/** 24 tracks with their sound, some with transition effects before the drops. */
std::vector<TrackViewRow> exampleTracks();
