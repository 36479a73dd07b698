#pragma once

#include "Kit/ViewRecords.h"
#include "Tracks/LaneArea.h"

/** Marks the transition effects that are on over the bars that they cover: rolls as level bars, swells and filter sweeps
    with their curve. */
void paintTransitionBadges (juce::Graphics& g, const std::vector<TransitionBadge>& badges, const LaneArea& lane);
