#include "Tracks/QvxTrackArea.h"

#include "Kit/Lettering.h"
#include "Kit/Palette.h"

// Where the rows stand, and what is drawn around them.

void QvxTrackArea::resized()
{
    // During a drag the rows already stand in their new order.
    juce::Array<QvxTrackRow*> shown (rows.getRawDataPointer(), rows.size());
    if (reordering.isMoving())
        shown.move (reordering.source, reordering.drop);

    auto area = getLocalBounds();
    for (auto* row : shown)
        row->setBounds (area.removeFromTop (rowHeight));

    overlay.setBounds (laneBounds());
    playhead.setBounds (laneBounds());
}

void QvxTrackArea::paint (juce::Graphics& g)
{
    g.fillAll (Palette::surface);
    g.setColour (Palette::well);
    g.fillRect (laneBounds());

    if (rows.isEmpty())
    {
        g.setColour (Palette::quietText);
        g.setFont (plainFont (12.0f));
        g.drawFittedText (notice, laneBounds().reduced (60, 0), juce::Justification::centred, 3);
    }
}

void QvxTrackArea::paintOverChildren (juce::Graphics& g)
{
    paintEdgeFades (g);

    if (reordering.isMoving())
    {
        constexpr int thickness = 2;
        const auto slot = reordering.drop + (reordering.drop > reordering.source ? 1 : 0);
        g.setColour (Palette::accent);
        g.fillRect (0,
                    juce::jlimit (0, std::max (0, getHeight() - thickness), slot * rowHeight - 1),
                    getWidth(),
                    thickness);
    }
}

/** Lets the lanes fade out where the piece goes on beyond the window. */
void QvxTrackArea::paintEdgeFades (juce::Graphics& g) const
{
    constexpr int width = 18;
    auto lanes = laneBounds();
    if (totalBars <= 0 || lanes.getWidth() <= width)
        return;

    const auto fade = [&g] (juce::Rectangle<int> area, int edge, int inside)
    {
        if (! g.clipRegionIntersects (area))
            return;
        g.setGradientFill (juce::ColourGradient::horizontal (Palette::well,
                                                             static_cast<float> (edge),
                                                             Palette::well.withAlpha (0.0f),
                                                             static_cast<float> (inside)));
        g.fillRect (area);
    };

    if (visibleRange.firstBar > 1.0)
        fade (lanes.withWidth (width), lanes.getX(), lanes.getX() + width);
    if (std::ceil (visibleRange.firstBar + visibleRange.barCount) < totalBars)
        fade (lanes.removeFromRight (width), getWidth(), getWidth() - width);
}
