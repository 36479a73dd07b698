#include "Frame/QvxBusyOverlay.h"

#include "Kit/BoxPainter.h"
#include "Kit/Callbacks.h"
#include "Kit/Lettering.h"
#include "Kit/Palette.h"

static constexpr float corner = 11.0f;
static constexpr int textHeight = 64;
static constexpr int buttonHeight = 24;
static constexpr int marginBelow = 16;

QvxBusyOverlay::QvxBusyOverlay()
    : Component ("busyOverlay"),
      cancelButton ({}, QvxButton::Style::secondary)
{
    setMouseCursor (juce::MouseCursor::WaitCursor);
    setVisible (false);

    cancelButton.setCompact (true);
    cancelButton.setWantsKeyboardFocus (false);
    cancelButton.setMouseCursor (juce::MouseCursor::NormalCursor);
    cancelButton.onClick = [this] { cancel(); };
    addChildComponent (cancelButton);
}

static juce::Font textFont() { return plainFont (15.0f); }

juce::Rectangle<int> QvxBusyOverlay::textBox() const
{
    const auto height = textHeight + (cancelButton.isVisible() ? buttonHeight + marginBelow : 0);
    return getLocalBounds().withSizeKeepingCentre (textWidth (textFont(), text) + 56, height);
}

void QvxBusyOverlay::show (const juce::String& newText, bool canBeCancelled)
{
    const auto oldBox = textBox();
    text = newText;

    if (! std::exchange (isCancellable, canBeCancelled) && canBeCancelled)
    {
        cancelButton.setButtonText (TRANS ("Cancel import"));
        cancelButton.setEnabled (true);
    }
    cancelButton.setVisible (canBeCancelled);
    resized();

    if (isVisible()) // a new number needn't paint the whole window again
        repaint (oldBox.getUnion (textBox()).expanded (2));

    setVisible (true);
    toFront (false);
}

void QvxBusyOverlay::hide()
{
    setVisible (false);
    isCancellable = false;
    text.clear();
}

//==============================================================================
void QvxBusyOverlay::cancel()
{
    cancelButton.setButtonText (TRANS ("Cancelling"));
    cancelButton.setEnabled (false);
    callSafely (onCancel);
}

bool QvxBusyOverlay::keyPressed (const juce::KeyPress& key)
{
    if (key != juce::KeyPress (juce::KeyPress::escapeKey) || ! isCancellable || ! cancelButton.isEnabled())
        return false;

    cancel();
    return true;
}

//==============================================================================
void QvxBusyOverlay::resized()
{
    cancelButton.setBounds (textBox()
                                .withTrimmedBottom (marginBelow)
                                .removeFromBottom (buttonHeight)
                                .withSizeKeepingCentre (cancelButton.getIdealWidth(), buttonHeight));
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
    g.drawText (text, box.withHeight (textHeight), juce::Justification::centred, false);
}
