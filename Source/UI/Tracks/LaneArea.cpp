#include "Tracks/LaneArea.h"

#include "Kit/Rounding.h"

double LaneArea::exactX (double bar) const
{
    const auto offset = range.barCount > 0 ? (bar - range.firstBar) / range.barCount * bounds.getWidth() : 0.0;
    return bounds.getX() + offset;
}

double LaneArea::xWithin (double bar) const
{
    return juce::jlimit<double> (bounds.getX(), bounds.getRight(), exactX (bar));
}

juce::Rectangle<int> LaneArea::span (double from, double to) const
{
    const auto left = roundToEven (xWithin (from));
    const auto right = roundToEven (xWithin (to));
    return left < right ? bounds.withX (left).withRight (right) : juce::Rectangle<int>();
}
