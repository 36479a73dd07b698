#include "Tracks/TransitionBadges.h"

#include "Kit/BoxPainter.h"
#include "Kit/Palette.h"
#include "Tracks/SweepHandle.h"

static constexpr float corner = 3.0f;
static const auto levelFill = Palette::transition.withAlpha (0.55f);

/** The lane without the margin that badges keep from its edges. */
static juce::Rectangle<int> badgeBand (const LaneArea& lane) { return lane.bounds.reduced (0, 2); }

static float levelHeight (const TransitionBadge& badge, const juce::Rectangle<int>& band)
{
    return static_cast<float> (band.getHeight()) * juce::jlimit (0.0f, 1.0f, badge.level);
}

//==============================================================================
static void
    paintSweepCurve (juce::Graphics& g, const TransitionBadge& badge, const LaneArea& lane, juce::Rectangle<int> box)
{
    const auto area = box.reduced (0, 3).toFloat();
    if (badge.curve.size() < 2 || ! (badge.sweepFromBar < badge.sweepToBar) || area.isEmpty())
        return;

    const auto left = lane.exactX (badge.sweepFromBar);
    const auto step = (lane.exactX (badge.sweepToBar) - left) / static_cast<double> (badge.curve.size() - 1);
    juce::Path curve;
    for (size_t i = 0; i < badge.curve.size(); ++i)
    {
        const auto height = juce::jlimit (0.0f, 1.0f, badge.curve[i]);
        const juce::Point point (static_cast<float> (left + step * static_cast<double> (i)),
                                 area.getBottom() - height * area.getHeight());
        i == 0 ? curve.startNewSubPath (point) : curve.lineTo (point);
    }

    const juce::Graphics::ScopedSaveState state (g);
    g.reduceClipRegion (box);
    g.strokePath (curve, { 1.5f, juce::PathStrokeType::curved, juce::PathStrokeType::rounded });
}

static void paintHandle (juce::Graphics& g, const TransitionBadge& badge, const LaneArea& lane)
{
    const auto handle = sweepHandleFor (badge, lane);
    if (! handle.has_value())
        return;

    if (handle->pushedInside)
        g.drawEllipse (juce::Rectangle (5.0f, 5.0f).withCentre (handle->position), 1.5f);
    else
        g.fillEllipse (juce::Rectangle (6.0f, 6.0f).withCentre (handle->position));
}

static void paintBadge (juce::Graphics& g, const TransitionBadge& badge, const LaneArea& lane)
{
    constexpr int handleOverlap = 4;
    const auto span = lane.span (badge.fromBar, badge.toBar);
    if (! badge.on || span.isEmpty() || ! span.expanded (handleOverlap, 0).intersects (g.getClipBounds()))
        return;

    const auto box = span.getIntersection (badgeBand (lane));
    if (badge.roll)
    {
        g.setColour (levelFill);
        g.fillRoundedRectangle (box.toFloat().removeFromBottom (levelHeight (badge, box)), corner);
    }
    outlineBox (g, box, Palette::transition, corner);
    if (! badge.roll)
    {
        g.setColour (Palette::transition);
        paintSweepCurve (g, badge, lane, box);
        paintHandle (g, badge, lane);
    }
}

//==============================================================================
using Badge = std::vector<TransitionBadge>::const_iterator;

/** The end of the shown rolls that follow each other without a gap; `first` itself when it is none. */
static Badge endOfRolls (Badge first, Badge end)
{
    auto roll = first;
    while (roll != end && roll->roll && roll->on
           && (roll == first || std::abs (roll->fromBar - (roll - 1)->toBar) <= 1e-6))
        ++roll;
    return roll;
}

/** Whether even the widest of the rolls is too narrow for a box of its own. */
static bool areTooNarrow (Badge first, Badge end, const LaneArea& lane)
{
    constexpr double roomForBox = 8.0;
    return std::all_of (first,
                        end,
                        [&] (auto& roll)
                        { return lane.exactX (roll.toBar) - lane.exactX (roll.fromBar) < roomForBox; });
}

/** Draws the rolls as one staircase in one box. */
static void paintRollGroup (juce::Graphics& g, Badge first, Badge end, const LaneArea& lane)
{
    const auto band = badgeBand (lane).toFloat();
    const auto xOf = [&] (double bar) { return static_cast<float> (lane.xWithin (bar)); };
    const auto box = band.withX (xOf (first->fromBar)).withRight (xOf ((end - 1)->toBar));
    if (box.isEmpty() || ! g.clipRegionIntersects (box.getSmallestIntegerContainer()))
        return;

    juce::Path stairs;
    stairs.startNewSubPath (box.getBottomLeft());
    for (auto roll = first; roll != end; ++roll)
    {
        const auto y = box.getBottom() - levelHeight (*roll, badgeBand (lane));
        stairs.lineTo (xOf (roll->fromBar), y);
        stairs.lineTo (xOf (roll->toBar), y);
    }
    stairs.lineTo (box.getBottomRight());
    stairs.closeSubPath();

    {
        const juce::Graphics::ScopedSaveState state (g);
        juce::Path roundedBox;
        roundedBox.addRoundedRectangle (box, corner);
        g.reduceClipRegion (roundedBox);
        g.setColour (levelFill);
        g.fillPath (stairs);
    }
    outlineBox (g, box, Palette::transition, corner);
}

//==============================================================================
void paintTransitionBadges (juce::Graphics& g, const std::vector<TransitionBadge>& badges, const LaneArea& lane)
{
    if (badgeBand (lane).isEmpty())
        return;

    for (auto badge = badges.begin(); badge != badges.end();)
    {
        const auto rollsEnd = endOfRolls (badge, badges.end());
        if (rollsEnd != badge && areTooNarrow (badge, rollsEnd, lane))
        {
            paintRollGroup (g, badge, rollsEnd, lane);
            badge = rollsEnd;
            continue;
        }

        const auto end = std::max (rollsEnd, badge + 1);
        for (; badge != end; ++badge)
            paintBadge (g, *badge, lane);
    }
}
