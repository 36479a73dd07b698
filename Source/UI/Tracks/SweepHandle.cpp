#include "Tracks/SweepHandle.h"

#include "Gestures/SweepCurve.h"

/** The height of the curve at a place between its points. */
static double curveHeight (const std::vector<float>& curve, double place)
{
    const auto before = std::min (static_cast<size_t> (place), curve.size() - 1);
    const auto after = std::min (before + 1, curve.size() - 1);
    const auto height = std::lerp (curve[before], curve[after], place - static_cast<double> (before));
    return juce::jlimit (0.0, 1.0, height);
}

std::optional<SweepHandle> sweepHandleFor (const TransitionBadge& badge, const LaneArea& lane)
{
    constexpr int curveTop = 5, curveMargins = 10;
    const auto span = badge.sweepToBar - badge.sweepFromBar;
    const auto height = lane.bounds.getHeight() - curveMargins;
    if (badge.curve.size() < 2 || ! (span > 0.0) || ! (badge.fromBar < badge.toBar) || lane.bounds.getWidth() <= 0
        || height <= 0)
        return {};

    const auto last = static_cast<double> (badge.curve.size() - 1);
    const auto top = juce::jlimit (0.0, last, std::nearbyint (last * badge.peak));
    const auto topBar = badge.sweepFromBar + top * span / last;
    const auto bar = juce::jlimit (badge.fromBar, badge.toBar, topBar);
    const auto x = lane.exactX (bar);
    if (x < lane.bounds.getX() - 1 || x > lane.bounds.getRight() + 1)
        return {};

    const auto place = juce::jlimit (0.0, last, (bar - badge.sweepFromBar) / span * last);
    const auto y = lane.bounds.getY() + curveTop + height * (1.0 - curveHeight (badge.curve, place));
    return SweepHandle { juce::Point (x, y).toFloat(),
                         std::abs (bar - topBar) > 1e-9,
                         static_cast<float> (lane.exactX (badge.sweepToBar) - lane.exactX (badge.sweepFromBar)) };
}

int sweepHandleAt (const std::vector<TransitionBadge>& badges, const LaneArea& lane, juce::Point<int> mouse)
{
    constexpr float reach = 6.0f;
    const auto isUnderMouse = [&] (const TransitionBadge& badge)
    {
        const auto handle = badge.on && ! badge.roll ? sweepHandleFor (badge, lane) : std::nullopt;
        return handle.has_value() && handle->position.getDistanceFrom (mouse.toFloat()) <= reach;
    };
    const auto found = std::find_if (badges.begin(), badges.end(), isUnderMouse);
    return found != badges.end() ? static_cast<int> (found - badges.begin()) : -1;
}

//==============================================================================
double sweepPeakAfterDrag (double startPeak, int dragged, float curveWidth)
{
    return juce::jlimit (0.1, 0.85, startPeak + dragged / std::max (1.0, static_cast<double> (curveWidth)));
}

static double curveNormOf (const TransitionBadge& badge)
{
    if (badge.curve.empty() || badge.depth <= 0.0)
        return 1.0;
    return std::max (0.0f, *std::max_element (badge.curve.begin(), badge.curve.end())) / badge.depth;
}

SweepDrag::SweepDrag (int heldBadge, const TransitionBadge& badge, const LaneArea& lane, juce::Point<int> mouse)
    : sweepIndex (heldBadge),
      mouseDownPos (mouse),
      startPeak (badge.peak),
      startDepth (badge.depth),
      curveNorm (curveNormOf (badge)),
      curveWidth (sweepHandleFor (badge, lane).value_or (SweepHandle()).curveWidth),
      rowHeight (lane.bounds.getHeight())
{
}

void SweepDrag::moveTo (juce::Point<int> mouse, TransitionBadge& badge)
{
    constexpr int threshold = 3;
    const auto dragged = mouse - mouseDownPos;
    moved = moved || dragged.getDistanceFromOrigin() >= threshold;
    if (! moved)
        return;

    badge.peak = sweepPeakAfterDrag (startPeak, dragged.x, curveWidth);
    badge.depth = juce::jlimit (0.0, 1.0, startDepth - static_cast<double> (dragged.y) / std::max (1, rowHeight));

    const auto last = std::max (1.0, static_cast<double> (badge.curve.size()) - 1.0);
    for (size_t i = 0; i < badge.curve.size(); ++i)
    {
        const auto height = tarnik::gestures::sweepCurve (static_cast<double> (i) / last, badge.peak, badge.depth);
        badge.curve[i] = static_cast<float> (juce::jlimit (0.0, 1.0, height * curveNorm));
    }
}
