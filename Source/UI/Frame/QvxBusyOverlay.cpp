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

void QvxBusyOverlay::show (const juce::String& newText)
{
    text = newText;
    setVisible (true);
    toFront (false);
    repaint();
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

    const auto font = plainFont (15.0f);
    const auto box = getLocalBounds().withSizeKeepingCentre (textWidth (font, text) + 56, 64);
    g.setColour (Palette::dropShadow);
    g.fillRoundedRectangle (box.translated (0, 2).toFloat(), corner);
    drawBox (g, box, Palette::well, Palette::line, corner);

    g.setColour (Palette::text);
    g.setFont (font);
    g.drawText (text, box, juce::Justification::centred, false);
}
