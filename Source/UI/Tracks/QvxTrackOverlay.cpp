#include "Tracks/QvxTrackOverlay.h"

#include "Kit/Marks.h"
#include "Kit/Palette.h"
#include "Kit/Rounding.h"
#include "Kit/SetAndRepaint.h"
#include "Timeline/HighlightedBars.h"

QvxTrackOverlay::QvxTrackOverlay() { setInterceptsMouseClicks (false, false); }

void QvxTrackOverlay::setVisibleRange (const QvxVisibleRange& newRange)
{
    if (visibleRange.isSameAs (newRange))
        return;

    visibleRange = newRange;
    repaint();
}

void QvxTrackOverlay::setHighlightRange (juce::Range<int> newBars)
{
    if (highlight == newBars)
        return;

    for (auto bars : { highlight, newBars })
        repaint (visibleRange.barSpanToRect (bars.getStart(), bars.getEnd(), getLocalBounds()));
    highlight = newBars;
}

void QvxTrackOverlay::setChangedBars (std::vector<juce::Range<int>> newRanges)
{
    setAndRepaint (*this, changedBars, std::move (newRanges));
}

void QvxTrackOverlay::setSectionBoundaries (std::vector<int> newBars)
{
    setAndRepaint (*this, sectionBoundaries, std::move (newBars));
}

//==============================================================================
void QvxTrackOverlay::paint (juce::Graphics& g)
{
    constexpr float lineStrength = 0.1f;
    g.setColour (juce::Colours::white.withAlpha (lineStrength * 0.45f));
    drawBeatLines (g);

    g.setColour (juce::Colours::white.withAlpha (lineStrength));
    for (auto bar : visibleRange.gridBars (getWidth(), sectionBoundaries))
        drawLineAt (g, bar);

    g.setColour (Palette::accent.withAlpha (0.22f));
    for (auto bars : changedBars)
        drawHatching (g, visibleRange.barSpanToRect (bars.getStart(), bars.getEnd(), getLocalBounds()));

    drawHighlightedBars (g, highlight, visibleRange, getLocalBounds());
}

/** Lines at the beats of a short window and at the bars of a longer one. */
void QvxTrackOverlay::drawBeatLines (juce::Graphics& g) const
{
    if (visibleRange.barCount > 64)
        return;

    const auto step = visibleRange.barCount <= 16 ? 0.25 : 1.0;
    const auto end = std::ceil (visibleRange.firstBar + visibleRange.barCount);
    for (auto bar = std::ceil (visibleRange.firstBar / step) * step; bar < end; bar += step)
        drawLineAt (g, bar);
}

void QvxTrackOverlay::drawLineAt (juce::Graphics& g, double bar) const
{
    const auto x = roundAwayFromZero (visibleRange.barToX (bar, getWidth()));
    if (x > 0 && x < getWidth())
        g.fillRect (x, 0, 1, getHeight());
}
