#include "Tracks/QvxTrackVolume.h"

#include "Kit/BoxPainter.h"
#include "Kit/Callbacks.h"
#include "Kit/Palette.h"
#include "Kit/Rounding.h"

static constexpr int ticksPerSecond = 30;

QvxTrackVolume::QvxTrackVolume() { startTimerHz (ticksPerSecond); }

//==============================================================================
void QvxTrackVolume::setValue (float newValue, bool notify)
{
    const auto limited = juce::jlimit (0.0f, 1.0f, newValue);
    if (juce::approximatelyEqual (value, limited))
        return;

    value = limited;
    repaint();
    if (notify)
    {
        changedSincePress = true;
        callSafely (onChange, value);
    }
}

/** Where an amplitude stands on the meter, which begins at -48 dB. */
static float meterLevel (float amplitude)
{
    constexpr float range = 48.0f;
    return juce::jlimit (0.0f, 1.0f, juce::Decibels::gainToDecibels (amplitude, -range) / range + 1.0f);
}

void QvxTrackVolume::setLevel (float amplitude, bool active)
{
    if (! active)
    {
        holdTicks = 0;
        show ({});
        return;
    }

    const auto level = meterLevel (amplitude);
    if (level >= meter.peak)
        holdTicks = ticksPerSecond;
    show ({ std::max (level, meter.level), std::max (level, meter.peak), true });
}

void QvxTrackVolume::timerCallback()
{
    const auto fallen = [] (float level, float factor)
    {
        constexpr float invisible = 0.001f;
        return level > invisible ? level * factor : 0.0f;
    };

    const auto holds = holdTicks > 0;
    holdTicks -= holds ? 1 : 0;
    show ({ fallen (meter.level, 0.94f), holds ? meter.peak : fallen (meter.peak, 0.95f), meter.active });
}

void QvxTrackVolume::show (Meter newMeter)
{
    const auto isSame = meter.active == newMeter.active && juce::approximatelyEqual (meter.level, newMeter.level)
                        && juce::approximatelyEqual (meter.peak, newMeter.peak);
    meter = newMeter;
    if (! isSame)
        repaint();
}

//==============================================================================
void QvxTrackVolume::mouseDown (const juce::MouseEvent& event)
{
    constexpr int margin = 3;
    setValue (static_cast<float> (event.x - margin) / static_cast<float> (std::max (1, getWidth() - 2 * margin)), true);
}

void QvxTrackVolume::mouseDrag (const juce::MouseEvent& event) { mouseDown (event); }
void QvxTrackVolume::mouseUp (const juce::MouseEvent&) { commit(); }

void QvxTrackVolume::mouseDoubleClick (const juce::MouseEvent&)
{
    setValue (1.0f, true);
    commit(); // the mouse-up came before
}

void QvxTrackVolume::commit()
{
    if (std::exchange (changedSincePress, false))
        callSafely (onCommit, value);
}

//==============================================================================
void QvxTrackVolume::paint (juce::Graphics& g)
{
    constexpr float length = 68.0f;
    drawBox (g, juce::Rectangle (0.0f, 5.0f, 70.0f, 7.0f), Palette::well, Palette::line, 3.0f);

    const auto filled = length * (meter.active ? meter.level : value);
    if (filled > 0.0f)
    {
        const auto quiet = juce::Colour (0xffb4b9c0).withAlpha (0.1f), loud = Palette::accentHover.withAlpha (0.85f);
        auto gradient = juce::ColourGradient::horizontal (quiet, 0.0f, loud, length);
        gradient.addColour (0.25, quiet);
        gradient.addColour (0.5, loud);
        g.setGradientFill (gradient);
        g.fillRoundedRectangle (1.0f, 6.5f, filled, 4.0f, 1.5f);
    }

    if (meter.active)
    {
        g.setColour (Palette::accentHover);
        g.fillRect (roundToEven (meter.peak * length), 4, 2, 8);
    }

    constexpr float thumbWay = 63.0f;
    g.setColour (Palette::text);
    g.fillRoundedRectangle (static_cast<float> (roundToEven (value * thumbWay)), 3.5f, 6.0f, 10.0f, 2.0f);
}
