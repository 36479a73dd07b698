#include "Kit/QvxSwitch.h"

#include "Kit/BoxPainter.h"
#include "Kit/Palette.h"

QvxSwitch::QvxSwitch (const juce::String& switchName)
    : FocusableButton (switchName, roundEnds)
{
    setClickingTogglesState (true);
    setSize (39, 21);
}

//==============================================================================
void QvxSwitch::setOn (bool shouldBeOn, bool animate)
{
    mixed = false;
    moveKnob (shouldBeOn ? 1.0f : 0.0f, animate);
    setToggleState (shouldBeOn, juce::dontSendNotification);
}

void QvxSwitch::setMixed (bool shouldBeMixed)
{
    mixed = shouldBeMixed;
    moveKnob (restingPlace(), false);
}

void QvxSwitch::clicked()
{
    mixed = false;
    moveKnob (restingPlace(), true);
}

/** Owners may also set the toggle state itself; then the knob is there at once. */
void QvxSwitch::buttonStateChanged()
{
    if (! timer.isTimerRunning())
        moveKnob (restingPlace(), false);
}

//==============================================================================
float QvxSwitch::restingPlace() const
{
    if (mixed)
        return 0.5f;
    return getToggleState() ? 1.0f : 0.0f;
}

void QvxSwitch::moveKnob (float place, bool animate)
{
    knob.animateTo (place, animate);
    if (knob.running)
        timer.startTimer (16);
    else
        timer.stopTimer();
    repaint();
}

void QvxSwitch::slide()
{
    knob.advance();
    if (! knob.running)
        timer.stopTimer();
    repaint();
}

//==============================================================================
void QvxSwitch::paintButton (juce::Graphics& g, bool highlighted, bool)
{
    constexpr float knobSize = 15.0f, knobMargin = 3.0f, knobTravel = 18.0f;
    const juce::Colour litTrack { 0xff1d1610 }, greyKnob { 0xff676d76 };

    const auto position = knob.current;
    const auto body = getLocalBounds().toFloat().reduced (0.5f);
    const auto corner = body.getHeight() * 0.5f;

    g.setColour (Palette::well.interpolatedWith (litTrack, position));
    g.fillRoundedRectangle (body, corner);
    outlineBox (g,
                getLocalBounds(),
                highlighted && ! getToggleState()
                    ? Palette::strongLine.brighter (0.2f)
                    : Palette::strongLine.interpolatedWith (Palette::accentOutline, position),
                corner);

    const juce::Rectangle<float> circle (knobMargin + knobTravel * position,
                                         (static_cast<float> (getHeight()) - knobSize) * 0.5f,
                                         knobSize,
                                         knobSize);
    g.setColour (greyKnob.interpolatedWith (Palette::accent, position));
    g.fillEllipse (circle);

    if (mixed)
    {
        g.setColour (Palette::well);
        g.fillRect (circle.withSizeKeepingCentre (7.0f, 2.0f));
    }

    if (! isEnabled())
    {
        g.setColour (Palette::well.withAlpha (0.55f));
        g.fillRoundedRectangle (body, corner);
    }
}
