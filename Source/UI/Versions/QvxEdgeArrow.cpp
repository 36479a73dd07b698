#include "Versions/QvxEdgeArrow.h"

#include "Kit/Callbacks.h"
#include "Kit/IconPaths.h"
#include "Kit/Palette.h"

QvxEdgeArrow::QvxEdgeArrow (Direction arrowDirection)
    : direction (arrowDirection)
{
    setMouseCursor (juce::MouseCursor::PointingHandCursor);
    setWantsKeyboardFocus (false);
}

void QvxEdgeArrow::paint (juce::Graphics& g)
{
    const auto area = getLocalBounds().toFloat();
    if (area.isEmpty())
        return;

    // Drawn pointing to the left, and turned around for the right end.
    if (direction == Direction::right)
        g.addTransform (juce::AffineTransform::scale (-1.0f, 1.0f).translated (area.getWidth(), 0.0f));

    auto fade =
        juce::ColourGradient::horizontal (Palette::surface, 0.0f, Palette::surface.withAlpha (0.0f), area.getWidth());
    fade.addColour (0.55, Palette::surface);
    g.setGradientFill (fade);
    g.fillRect (area);

    g.setColour (isMouseOver() ? Palette::accentHover : Palette::accent);
    g.strokePath (makeTrianglePath (10.0f, 14.0f),
                  { 2.2f, juce::PathStrokeType::curved, juce::PathStrokeType::rounded },
                  juce::AffineTransform::scale (-1.0f, 1.0f).translated (area.getWidth() * 0.3f, area.getCentreY()));
}

void QvxEdgeArrow::mouseEnter (const juce::MouseEvent&) { repaint(); }
void QvxEdgeArrow::mouseExit (const juce::MouseEvent&) { repaint(); }

void QvxEdgeArrow::mouseDown (const juce::MouseEvent& event)
{
    if (event.mods.isLeftButtonDown())
        callSafely (onClick);
}
