#include "Kit/QvxSlider.h"

#include "Kit/BoxPainter.h"
#include "Kit/Palette.h"

QvxSlider::QvxSlider (Thumb thumbStyle)
    : Slider (LinearHorizontal, NoTextBox),
      thumb (thumbStyle)
{
}

void QvxSlider::paint (juce::Graphics& g)
{
    constexpr float trackHeight = 4.0f, trackCorner = 2.0f;
    const juce::Colour trackFill { 0xff0e1012 }, trackOutline { 0xff2c3138 };
    const juce::Colour thumbFill { 0xffd8dde0 }, thumbOutline { 0xff777d85 };

    const auto bounds = getLocalBounds().toFloat();
    const auto isRound = thumb == Thumb::round;
    const juce::Rectangle<float> thumbSize (isRound ? 12.0f : 13.0f, isRound ? 12.0f : 19.0f);

    const auto length = getMaximum() - getMinimum();
    const auto proportion = length > 0.0 ? static_cast<float> ((getValue() - getMinimum()) / length) : 0.0f;
    const auto thumbX = (bounds.getWidth() - thumbSize.getWidth()) * proportion;
    const auto thumbArea = thumbSize.withPosition (thumbX, (bounds.getHeight() - thumbSize.getHeight()) * 0.5f);

    const auto track = bounds.withSizeKeepingCentre (bounds.getWidth(), trackHeight);
    g.setColour (trackFill);
    g.fillRoundedRectangle (track, trackCorner);

    if (proportion > 0.0f)
    {
        g.setGradientFill (
            juce::ColourGradient::horizontal (Palette::accentOutline, track.getX(), Palette::accent, track.getRight()));
        g.fillRoundedRectangle (track.withRight (thumbArea.getCentreX()), trackCorner);
    }

    outlineBox (g, track, trackOutline, trackCorner);
    drawBox (g, thumbArea, thumbFill, thumbOutline, isRound ? 6.0f : 4.0f);
}
