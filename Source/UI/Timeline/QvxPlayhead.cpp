#include "Timeline/QvxPlayhead.h"

#include "Kit/Palette.h"
#include "Kit/Rounding.h"

QvxPlayhead::QvxPlayhead() { setInterceptsMouseClicks (false, false); }

void QvxPlayhead::setVisibleRange (const QvxVisibleRange& newRange)
{
    if (visibleRange.isSameAs (newRange))
        return;

    const auto oldLine = lineBounds();
    visibleRange = newRange;
    repaintLine (oldLine);
}

void QvxPlayhead::setPlayheadBar (double newBar)
{
    if (juce::approximatelyEqual (playheadBar, newBar))
        return;

    const auto oldLine = lineBounds();
    playheadBar = newBar;
    repaintLine (oldLine);
}

/** While the music plays this happens 30 times a second, so that nothing but the line's two places may be painted. */
void QvxPlayhead::repaintLine (juce::Rectangle<int> oldLine)
{
    const auto line = lineBounds();
    if (line == oldLine)
        return;

    repaint (oldLine);
    repaint (line);
}

juce::Rectangle<int> QvxPlayhead::lineBounds() const
{
    constexpr int thickness = 2;
    if (getWidth() <= 0 || ! visibleRange.contains (playheadBar))
        return {};

    const auto x = roundAwayFromZero (visibleRange.barToX (playheadBar, getWidth()));
    return { juce::jlimit (0, juce::jmax (0, getWidth() - thickness), x), 0, thickness, getHeight() };
}

void QvxPlayhead::paint (juce::Graphics& g)
{
    g.setColour (Palette::accent);
    g.fillRect (lineBounds());
}
