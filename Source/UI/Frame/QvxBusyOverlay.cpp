#include "Frame/QvxBusyOverlay.h"

#include "Kit/BoxPainter.h"
#include "Kit/Lettering.h"
#include "Kit/Palette.h"

static constexpr float corner = 11.0f;

QvxBusyOverlay::QvxBusyOverlay()
    : Component ("busyOverlay")
{
    setMouseCursor (juce::MouseCursor::WaitCursor);
    setVisible (false);
}

static juce::Font textFont() { return plainFont (15.0f); }

juce::Rectangle<int> QvxBusyOverlay::textBox() const
{
    return getLocalBounds().withSizeKeepingCentre (textWidth (textFont(), text) + 56, 64);
}

void QvxBusyOverlay::show (const juce::String& newText)
{
    const auto oldBox = textBox();
    text = newText;

    if (isVisible()) // a new number needn't paint the whole window again
        repaint (oldBox.getUnion (textBox()).expanded (2));

    setVisible (true);
    toFront (false);
}

void QvxBusyOverlay::hide()
{
    setVisible (false);
    text.clear();
}

void QvxBusyOverlay::paint (juce::Graphics& g)
{
    g.fillAll (Palette::scrim);
    if (text.isEmpty())
        return;

    const auto box = textBox();
    g.setColour (Palette::dropShadow);
    g.fillRoundedRectangle (box.translated (0, 2).toFloat(), corner);
    drawBox (g, box, Palette::well, Palette::line, corner);

    g.setColour (Palette::text);
    g.setFont (textFont());
    g.drawText (text, box, juce::Justification::centred, false);
}
