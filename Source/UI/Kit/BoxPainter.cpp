#include "Kit/BoxPainter.h"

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
