#include "Timeline/QvxTimelineScrollBar.h"

#include "Kit/Callbacks.h"
#include "Kit/Palette.h"

void QvxTimelineScrollBar::setRange (int newTotalBars, int newVisibleBars, double newFirstBar)
{
    totalBars = juce::jmax (1, newTotalBars);
    visibleBars = juce::jlimit (1, totalBars, newVisibleBars);
    firstBar = newFirstBar;
    repaint();
}

juce::Rectangle<float> QvxTimelineScrollBar::thumbBounds() const
{
    const auto area = getLocalBounds().toFloat();
    const auto barsBefore = static_cast<float> (firstBar - 1.0);
    const auto width = area.getWidth() * static_cast<float> (visibleBars) / static_cast<float> (totalBars);
    return area.withX (area.getWidth() * barsBefore / static_cast<float> (totalBars))
        .withWidth (juce::jmax (width, area.getHeight()))
        .constrainedWithin (area);
}

void QvxTimelineScrollBar::paint (juce::Graphics& g)
{
    const auto corner = static_cast<float> (getHeight()) * 0.5f;
    g.setColour (Palette::well);
    g.fillRoundedRectangle (getLocalBounds().toFloat(), corner);

    if (showsWholePiece())
        return;

    g.setColour (Palette::accent);
    g.fillRoundedRectangle (thumbBounds(), corner);
}

//==============================================================================
void QvxTimelineScrollBar::mouseDown (const juce::MouseEvent& event)
{
    dragging = false;
    if (showsWholePiece())
        return;

    const auto thumb = thumbBounds();
    if (thumb.contains (event.position))
    {
        dragging = true;
        firstBarAtPress = firstBar;
        return;
    }

    callSafely (onScroll, event.position.x < thumb.getX() ? firstBar - visibleBars : firstBar + visibleBars);
}

void QvxTimelineScrollBar::mouseDrag (const juce::MouseEvent& event)
{
    if (dragging && getWidth() > 0)
        callSafely (onScroll,
                    firstBarAtPress + static_cast<double> (event.getDistanceFromDragStartX()) / getWidth() * totalBars);
}
