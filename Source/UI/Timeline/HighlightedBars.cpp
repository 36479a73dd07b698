#include "Timeline/HighlightedBars.h"

#include "Kit/Palette.h"

void drawHighlightedBars (juce::Graphics& g,
                          juce::Range<int> bars,
                          const QvxVisibleRange& visibleRange,
                          juce::Rectangle<int> area)
{
    const auto span = visibleRange.barSpanToRect (bars.getStart(), bars.getEnd(), area);
    if (span.isEmpty())
        return;

    g.setColour (Palette::warning.withAlpha (0.12f));
    g.fillRect (span);
    g.setColour (Palette::warning);
    g.fillRect (span.withWidth (1));
    g.fillRect (span.withLeft (span.getRight() - 1));
}
