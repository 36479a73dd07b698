#pragma once

#include "Kit/ViewRecords.h"
#include "Tracks/LaneArea.h"

/** The dot on the curve of a filter sweep with which the curve can be reshaped. */
struct SweepHandle
{
    juce::Point<float> position;
    bool pushedInside = false; ///< the top of the curve lies outside the badge, and the dot on the badge's edge
    float curveWidth = 0.0f; ///< of the whole curve, in pixels
};

/** Where the handle of a badge lies in the lane; nowhere when the badge has no curve or isn't in sight. */
std::optional<SweepHandle> sweepHandleFor (const TransitionBadge& badge, const LaneArea& lane);

/** The first badge whose handle lies under the mouse, or -1. */
int sweepHandleAt (const std::vector<TransitionBadge>& badges, const LaneArea& lane, juce::Point<int> mouse);

/** Where the top of a curve lies after a sideways drag, as a part of the curve's span. */
double sweepPeakAfterDrag (double startPeak, int dragged, float curveWidth);

/** A handle that the mouse holds. */
class SweepDrag
{
public:
    SweepDrag (int heldBadge, const TransitionBadge& badge, const LaneArea& lane, juce::Point<int> mouse);

    /** Gives the held badge the shape that belongs to the mouse; a few pixels do nothing yet. */
    void moveTo (juce::Point<int> mouse, TransitionBadge& badge);

    const int sweepIndex; ///< of the held badge
    const juce::Point<int> mouseDownPos;
    bool hasMoved() const { return moved; }

private:
    const double startPeak, startDepth;
    const double curveNorm; ///< height of the curve's top at full depth
    const float curveWidth;
    const int rowHeight;
    bool moved = false;
};
