#pragma once

#include "Arrange/LaneArea.h"
#include "Kit/ViewRecords.h"

/** Marks the transition effects that are on over the bars that they cover: rolls as level bars, swells and filter sweeps
    with their curve. */
void paintTransitionBadges (juce::Graphics& g, const std::vector<TransitionBadge>& badges, const LaneArea& lane);
