#include "Editors/OwnershipIcons.h"

static juce::Path lockIconPath (juce::Rectangle<float> square)
{
    const auto size = square.getWidth();
    const juce::Point<float> foot { square.getCentreX(), square.getY() + 0.44f * size };
    constexpr auto left = -juce::MathConstants<float>::halfPi, right = juce::MathConstants<float>::halfPi;

    juce::Path lock;
    lock.addCentredArc (foot.x, foot.y, 0.26f * size, 0.26f * size, 0.0f, left, right, true);
    lock.addCentredArc (foot.x, foot.y, 0.15f * size, 0.15f * size, 0.0f, right, left);
    lock.closeSubPath();
    lock.addRoundedRectangle (square.getX() + 0.16f * size, foot.y, 0.68f * size, 0.44f * size, 0.1f * size);
    return lock;
}

static juce::Path pencilIconPath (juce::Rectangle<float> square)
{
    juce::Path pencil;
    pencil.startNewSubPath (0.1f, 0.9f);
    for (auto corner : { juce::Point (0.3f, 0.84f), { 0.9f, 0.24f }, { 0.76f, 0.1f }, { 0.16f, 0.7f } })
        pencil.lineTo (corner);
    pencil.closeSubPath();
    pencil.applyTransform (juce::AffineTransform::scale (square.getWidth()).translated (square.getX(), square.getY()));
    return pencil;
}

void drawOwnershipIcon (juce::Graphics& g, bool builtIn, juce::Rectangle<int> area, juce::Colour colour)
{
    constexpr int iconSize = 11;
    const auto box = area.withSizeKeepingCentre (iconSize, iconSize).toFloat();
    g.setColour (colour);
    g.fillPath (builtIn ? lockIconPath (box) : pencilIconPath (box));
}
