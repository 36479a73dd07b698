#include "Versions/QvxVersionBar.h"

#include "Basics/Placeholders.h"
#include "Kit/Callbacks.h"
#include "Kit/Lettering.h"
#include "Kit/Palette.h"

// The switch that shows the difference to the original, and its legend.

static constexpr int legendGap = 7; ///< between the cards, the legend and the switch
static constexpr int swatchWidth = 12;
static constexpr int swatchGap = 6;
static constexpr int legendItemGap = 16;

static juce::Font labelFont() { return plainFont (11.0f); }
static int labelWidth (const juce::String& text) { return textWidth (labelFont(), text) + 2; }

void QvxVersionBar::setCompareAvailable (bool isAvailable)
{
    compareAvailable = isAvailable;
    compareSwitch.setEnabled (canCompare());
    setCompareOn (isCompareOn());
    repaint();
}

void QvxVersionBar::setCompareOn (bool shouldBeOn)
{
    const auto isOn = shouldBeOn && canCompare();
    if (isOn != isCompareOn())
        compareSwitch.setOn (isOn, isShowing());

    updateCompareLegend();
    compareSwitch.setTooltip (canCompare() ? TRANS ("Compare this version with the original")
                                           : TRANS ("Choose a version to compare it with your original"));
}

void QvxVersionBar::userSetsCompare (bool shouldBeOn)
{
    setCompareOn (shouldBeOn);
    callSafely (onCompareChanged, isCompareOn());
}

void QvxVersionBar::mouseUp (const juce::MouseEvent& event)
{
    if (canCompare() && ! event.source.hasMovedSignificantlySincePressed()
        && compareLabelArea.contains (event.getPosition()))
        userSetsCompare (! isCompareOn());
}

static juce::String newInVersion (const QvxVersionCard& card)
{
    return fillPlaceholders (TRANS ("new in VERSION"), { { "VERSION", card.info.title } });
}

void QvxVersionBar::updateCompareLegend()
{
    const auto* card = getCard (selectedIndex);
    const auto newLegend = isCompareOn() && card != nullptr ? newInVersion (*card) : juce::String();
    if (newLegend == compareLegend)
        return;

    const auto needsOtherWidth = newLegend.isEmpty() != compareLegend.isEmpty();
    compareLegend = newLegend;
    if (needsOtherWidth)
        resized();
    repaint();
}

/** The same for every version, so that the cards don't move when another one is chosen. */
int QvxVersionBar::legendWidth() const
{
    int widest = 0;
    for (auto& card : cards)
        widest = juce::jmax (widest, labelWidth (newInVersion (*card)));
    return widest + labelWidth (TRANS ("gone")) + 2 * (swatchWidth + swatchGap) + legendItemGap;
}

//==============================================================================
/** Takes the place of the switch with its text and legend off the right end of the area. */
void QvxVersionBar::layoutCompareSwitch (juce::Rectangle<int>& area)
{
    compareLabelArea = area.removeFromRight (labelWidth (TRANS ("Show difference")));
    area.removeFromRight (8);
    const auto switchSize = compareSwitch.getLocalBounds();
    compareSwitch.setBounds (switchSize.withCentre (area.removeFromRight (switchSize.getWidth()).getCentre()));
    area.removeFromRight (legendGap);
    if (compareLegend.isNotEmpty())
        area.removeFromRight (legendWidth());
}

/** Draws a text with its colour before it at the right end of the area, and takes that much off it. */
static void
    drawLegendItem (juce::Graphics& g, juce::Rectangle<int>& area, const juce::String& text, juce::Colour colour)
{
    g.setColour (Palette::text);
    g.drawText (text, area.removeFromRight (labelWidth (text)), juce::Justification::centredLeft, false);
    area.removeFromRight (swatchGap);

    g.setColour (colour);
    g.fillRoundedRectangle (area.removeFromRight (swatchWidth).withSizeKeepingCentre (swatchWidth, 10).toFloat(), 2.0f);
    area.removeFromRight (legendItemGap);
}

void QvxVersionBar::paintCompareSwitch (juce::Graphics& g) const
{
    g.setFont (labelFont());
    g.setColour (compareSwitch.isEnabled() ? Palette::text : Palette::quietText);
    g.drawText (TRANS ("Show difference"), compareLabelArea, juce::Justification::centredLeft, false);

    if (compareLegend.isNotEmpty())
    {
        auto area = compareLabelArea.withX (0).withWidth (compareSwitch.getX() - legendGap);
        drawLegendItem (g, area, TRANS ("gone"), Palette::removed);
        drawLegendItem (g, area, compareLegend, Palette::added);
    }
}
