#pragma once

#include "Kit/QvxVisibleRange.h"

/** The part of a track row that shows the visible bars, and where in it each bar lies. */
struct LaneArea
{
    juce::Rectangle<int> bounds;
    QvxVisibleRange range;

    /** Unrounded, and outside the lane for a bar that isn't in sight. */
    double exactX (double bar) const;

    /** Unrounded, no further than the lane's edges. */
    double xWithin (double bar) const;

    /** The part that the bars from `from` up to `to` cover, in whole pixels; empty when none of it shows. */
    juce::Rectangle<int> span (double from, double to) const;
};
