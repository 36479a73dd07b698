#include "Kit/BoxPainter.h"

#include "Kit/Palette.h"

void drawBox (juce::Graphics& g,
              juce::Rectangle<float> area,
              juce::Colour fill,
              juce::Colour outline,
              float corner,
              float thickness)
{
    if (! fill.isTransparent())
    {
        g.setColour (fill);
        g.fillRoundedRectangle (area, corner);
    }

    outlineBox (g, area, outline, corner, thickness);
}

void drawBox (juce::Graphics& g,
              juce::Rectangle<int> area,
              juce::Colour fill,
              juce::Colour outline,
              float corner,
              float thickness)
{
    drawBox (g, area.toFloat(), fill, outline, corner, thickness);
}

void outlineBox (juce::Graphics& g, juce::Rectangle<float> area, juce::Colour outline, float corner, float thickness)
{
    if (outline.isTransparent())
        return;

    g.setColour (outline);
    g.drawRoundedRectangle (area.reduced (0.5f), corner, thickness);
}

void outlineBox (juce::Graphics& g, juce::Rectangle<int> area, juce::Colour outline, float corner, float thickness)
{
    outlineBox (g, area.toFloat(), outline, corner, thickness);
}

void drawFocusRing (juce::Graphics& g, juce::Rectangle<int> control, float corner)
{
    constexpr float thickness = 2.0f;
    const auto ring = control.toFloat().reduced (thickness * 0.5f);
    const auto gap = ring.reduced (thickness * 0.75f);
    const auto roundest = juce::jmin (ring.getWidth(), ring.getHeight()) * 0.5f;

    g.setColour (Palette::well);
    g.drawRoundedRectangle (gap, juce::jmin (corner, roundest), 1.0f);
    g.setColour (Palette::accent);
    g.drawRoundedRectangle (ring, juce::jmin (corner, roundest), thickness);
}
