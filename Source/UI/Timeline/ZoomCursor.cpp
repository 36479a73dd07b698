#include "Timeline/ZoomCursor.h"

#include "Kit/Palette.h"

static void drawZoomGlyph (juce::Graphics& g, float x, float y)
{
    g.drawEllipse (x + 4.5f, y + 4.5f, 12.0f, 12.0f, 1.8f);
    g.drawLine (x + 14.9f, y + 14.9f, x + 18.0f, y + 18.0f, 2.2f);
}

juce::MouseCursor makeZoomCursor()
{
    constexpr int size = 24, scale = 2;
    juce::Image image (juce::Image::ARGB, size * scale, size * scale, true);
    {
        juce::Graphics g (image);
        g.addTransform (juce::AffineTransform::scale (scale));

        g.setColour (Palette::well);
        for (auto [x, y] : { std::pair (-1.0f, 0.0f), { 1.0f, 0.0f }, { 0.0f, -1.0f }, { 0.0f, 1.0f } })
            drawZoomGlyph (g, x, y);
        g.setColour (Palette::text);
        drawZoomGlyph (g, 0.0f, 0.0f);
    }

    return { juce::ScaledImage (image, scale), { 10, 10 } };
}
