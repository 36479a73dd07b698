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
    if (area.isEmpty())
        return;

    const juce::Graphics::ScopedSaveState state (g);
    g.reduceClipRegion (area);
    for (auto x = area.getX() - area.getHeight(); x < area.getRight(); x += spacing)
        g.drawLine (juce::Line<int> (x, area.getBottom(), x + area.getHeight(), area.getY()).toFloat(), 1.0f);
}
