#include "Kit/Marks.h"

#include "Kit/Palette.h"

void drawCross (juce::Graphics& g, juce::Point<float> centre, float reach)
{
    constexpr float thickness = 1.4f;
    const auto box = juce::Rectangle<float> (reach * 2.0f, reach * 2.0f).withCentre (centre);
    g.drawLine ({ box.getTopLeft(), box.getBottomRight() }, thickness);
    g.drawLine ({ box.getBottomLeft(), box.getTopRight() }, thickness);
}

void drawRemoveCross (juce::Graphics& g, juce::Rectangle<int> square, bool underMouse)
{
    if (underMouse)
    {
        g.setColour (Palette::well);
        g.fillRoundedRectangle (square.toFloat(), 4.0f);
    }

    g.setColour (underMouse ? Palette::text : Palette::quietText);
    drawCross (g, square.toFloat().getCentre());
}

void drawHatching (juce::Graphics& g, juce::Rectangle<int> area, int spacing)
{
    const auto shown = area.getIntersection (g.getClipBounds());
    if (shown.isEmpty())
        return;

    // Along each line x + y stays the same. Only the pieces in sight are drawn: the area can be much larger.
    juce::Path lines;
    const auto firstSum = area.getX() + area.getY();
    const auto linesBefore = (shown.getX() + shown.getY() - firstSum) / spacing;
    for (auto sum = firstSum + linesBefore * spacing; sum < shown.getRight() + shown.getBottom(); sum += spacing)
    {
        const auto left = juce::jmax (shown.getX(), sum - shown.getBottom()) - 1;
        const auto right = juce::jmin (shown.getRight(), sum - shown.getY()) + 1;
        lines.addLineSegment (juce::Line<int> (left, sum - left, right, sum - right).toFloat(), 1.0f);
    }

    const juce::Graphics::ScopedSaveState state (g);
    g.reduceClipRegion (shown);
    g.fillPath (lines);
}
