#include "Kit/QvxButton.h"

#include "Kit/BoxPainter.h"
#include "Kit/ControlColours.h"
#include "Kit/Lettering.h"
#include "Kit/SetAndRepaint.h"

static constexpr float iconGap = 7.0f;
static constexpr float arrowGap = 6.0f;

QvxButton::QvxButton (const juce::String& buttonText, Style buttonStyle)
    : FocusableButton (buttonText),
      style (buttonStyle)
{
}

//==============================================================================
void QvxButton::setArrow (IconKind newArrow) { setAndRepaint (*this, arrow, newArrow); }
void QvxButton::setIcon (IconKind newIcon) { setAndRepaint (*this, icon, newIcon); }
void QvxButton::setCompact (bool shouldBeCompact) { setAndRepaint (*this, compact, shouldBeCompact); }
void QvxButton::setActive (bool shouldBeActive) { setAndRepaint (*this, active, shouldBeActive); }

//==============================================================================
float QvxButton::fontHeight() const { return compact ? 11.0f : 13.0f; }

juce::Font QvxButton::labelFont() const
{
    const auto isBold = active || style == Style::primary || style == Style::danger;
    return isBold ? boldFont (fontHeight()) : plainFont (fontHeight());
}

int QvxButton::sideMargin() const
{
    if (compact)
        return 9;
    return style == Style::quiet ? 12 : 14;
}

float QvxButton::iconSize() const { return fontHeight() * (icon == IconKind::tag ? 1.31f : 0.74f); }
float QvxButton::arrowSize() const { return fontHeight() * (arrow == IconKind::cross ? 0.56f : 0.62f); }

/** Of icon, label and mark together. */
float QvxButton::groupWidth() const
{
    return juce::GlyphArrangement::getStringWidth (labelFont(), getButtonText())
           + (icon == IconKind::none ? 0.0f : iconSize() + iconGap)
           + (arrow == IconKind::none ? 0.0f : arrowGap + arrowSize());
}

int QvxButton::getIdealWidth() const { return static_cast<int> (std::ceil (groupWidth())) + 2 * sideMargin(); }

//==============================================================================
static ControlColours buttonColours (QvxButton::Style style, bool highlighted, bool down)
{
    switch (style)
    {
        case QvxButton::Style::primary:
            return { highlighted ? Palette::accentHover : Palette::accent,
                     Palette::accentOutline,
                     Palette::textOnAccent };

        case QvxButton::Style::secondary:
            if (! highlighted)
                return { Palette::surface, Palette::line, Palette::text };
            return { down ? Palette::hover : Palette::buttonHover, Palette::strongLine, Palette::text };

        case QvxButton::Style::quiet:
            if (down)
                return { Palette::accent.withAlpha (0.12f), {}, Palette::accent };
            if (highlighted)
                return { juce::Colours::white.withAlpha (0.04f), {}, Palette::text };
            return { {}, {}, Palette::secondaryText };

        case QvxButton::Style::danger:
            return { highlighted ? Palette::dangerHover : Palette::danger,
                     Palette::dangerOutline,
                     Palette::textOnDanger };

        case QvxButton::Style::accent:
        {
            const auto glow = down ? 0.2f : highlighted ? 0.1f : 0.0f;
            return { Palette::accentSurface.interpolatedWith (Palette::accent, glow),
                     highlighted ? Palette::accent : Palette::accentOutline,
                     Palette::accentHover };
        }
    }
    return {};
}

void QvxButton::paintButton (juce::Graphics& g, bool highlighted, bool down)
{
    const auto latched = ControlColours { Palette::accent, Palette::accentOutline, Palette::textOnAccent };
    const auto colours = (active ? latched : buttonColours (style, highlighted, down)).shownAs (isEnabled());

    const auto scale = 1.0f - 0.03f * (down ? 1.0f : pressAmount.current);
    const auto bounds = getLocalBounds().toFloat();
    const auto body = bounds.withSizeKeepingCentre (bounds.getWidth() * scale, bounds.getHeight() * scale);
    drawBox (g, body, colours.fill, colours.outline, 6.0f);

    drawLabel (g, colours.content);
}

void QvxButton::drawLabel (juce::Graphics& g, juce::Colour colour) const
{
    auto area = getLocalBounds();
    area.removeFromLeft (sideMargin());
    area.removeFromRight (sideMargin());

    const auto font = labelFont();
    g.setFont (font);
    g.setColour (colour);

    if (icon == IconKind::none && arrow == IconKind::none)
    {
        g.drawFittedText (getButtonText(), area, juce::Justification::centred, 1);
        return;
    }

    // Where the room is short, the label gives way and the marks stay.
    const auto missing = juce::jmax (0.0f, groupWidth() - static_cast<float> (area.getWidth()));
    const auto centre = area.getCentre().toFloat();
    auto x = centre.x - (groupWidth() - missing) * 0.5f;

    if (icon != IconKind::none)
    {
        drawIcon (g, icon, iconSize(), { x + iconSize() * 0.5f, centre.y }, colour);
        x += iconSize() + iconGap;
    }

    const auto labelWidth = juce::GlyphArrangement::getStringWidth (font, getButtonText()) - missing;
    g.drawText (getButtonText(),
                area.withX (juce::roundToInt (x)).withWidth (static_cast<int> (std::ceil (labelWidth))),
                juce::Justification::centredLeft,
                missing > 0.0f);
    x += labelWidth + arrowGap;

    drawIcon (g, arrow, arrowSize(), { x + arrowSize() * 0.5f, centre.y }, colour);
}

//==============================================================================
void QvxButton::buttonStateChanged()
{
    if (isDown() == wasDown)
        return;

    wasDown = isDown();
    if (wasDown)
    {
        pressAmount.animateTo (0.0f, false);
        timer.stopTimer();
        return;
    }

    pressAmount.animateTo (1.0f, false);
    pressAmount.animateTo (0.0f, true);
    timer.startTimerHz (60);
}

void QvxButton::springBack()
{
    pressAmount.advance();
    if (! pressAmount.running)
        timer.stopTimer();
    repaint();
}
