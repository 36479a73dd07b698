#include "Editors/QvxSettingsRow.h"

#include "Kit/BoxPainter.h"
#include "Kit/Lettering.h"
#include "Kit/Palette.h"
#include "Kit/Paragraphs.h"
#include "Kit/TabularDigits.h"

// Where the parts of a row stand, and what is drawn between them.

static constexpr int leftMargin = 13, rightMargin = 12, verticalMargin = 12;
static constexpr int titleHeight = 13, badgeHeight = 13, badgeGap = 6;
static constexpr int buttonHeight = 24;

static juce::Font titleFont() { return plainFont (13.0f); }
static juce::Font smallFont() { return plainFont (12.0f); }
static juce::Font badgeFont() { return makeCapsFont (9.0f); }

//==============================================================================
int QvxSettingsRow::getControlWidth() const
{
    switch (kind)
    {
        case Kind::Slider: return 188;
        case Kind::Dropdown: return juce::jmax (174, static_cast<QvxDropdown&> (*control).getIdealWidth());
        case Kind::LabelledButton:
            return textWidth (smallFont(), accentText) + 10 + static_cast<QvxButton&> (*control).getIdealWidth();
        case Kind::Button: return static_cast<QvxButton&> (*control).getIdealWidth();
        case Kind::Toggle: return 39;
        case Kind::Text:
        case Kind::Choices: break;
    }
    return 0;
}

int QvxSettingsRow::getTextWidth() const
{
    constexpr int gap = 18;
    const auto controlWidth = getControlWidth();
    return juce::jmax (0, innerArea().getWidth() - (controlWidth > 0 ? controlWidth + gap : 0));
}

int QvxSettingsRow::getPreferredHeight() const
{
    constexpr int choicesHeight = 32, shortest = 30;
    const auto height = (highlighted && badge.isNotEmpty() ? badgeHeight + badgeGap : 0) + titleHeight
                        + measureParagraphs (smallFont(), description, getTextWidth())
                        + (choiceButtons.empty() ? 0 : choicesHeight);
    return juce::jmax (height, shortest) + 2 * verticalMargin;
}

juce::Rectangle<int> QvxSettingsRow::innerArea() const
{
    return getLocalBounds().withTrimmedLeft (leftMargin).withTrimmedRight (rightMargin).reduced (0, verticalMargin);
}

void QvxSettingsRow::resized()
{
    auto inner = innerArea();
    layoutChoices (inner.withTop (inner.getBottom() - buttonHeight));
    if (control == nullptr)
        return;

    auto area = inner.removeFromRight (getControlWidth());
    const auto place = [&area, this] (int width, int height)
    { control->setBounds (area.withSizeKeepingCentre (width, height)); };

    switch (kind)
    {
        case Kind::Slider:
            area = area.withWidth (132);
            place (132, 20);
            break;
        case Kind::LabelledButton:
            area = area.removeFromRight (static_cast<QvxButton&> (*control).getIdealWidth());
            place (area.getWidth(), buttonHeight);
            break;
        case Kind::Dropdown: place (area.getWidth(), 30); break;
        case Kind::Toggle: place (39, 21); break;
        default: place (area.getWidth(), buttonHeight); break;
    }
}

/** Places the buttons that fit, and always the first. */
void QvxSettingsRow::layoutChoices (juce::Rectangle<int> line)
{
    constexpr int gap = 5;
    auto x = line.getX();
    for (auto& button : choiceButtons)
    {
        const auto width = button->getIdealWidth();
        const auto fits = x == line.getX() || x + width <= line.getRight();
        button->setBounds (fits ? line.withX (x).withWidth (width) : juce::Rectangle<int>());
        x += width + gap;
    }
}

//==============================================================================
void QvxSettingsRow::paint (juce::Graphics& g)
{
    paintBackground (g);
    paintTexts (g);
    if (kind == Kind::Slider)
        paintValueText (g);
    if (kind == Kind::LabelledButton)
        paintAccentText (g);
}

void QvxSettingsRow::paintBackground (juce::Graphics& g) const
{
    if (highlighted)
    {
        drawBox (g, getLocalBounds(), Palette::accentSurface, Palette::accentOutline, 7.0f);
        return;
    }

    g.setColour (Palette::faintLine);
    g.fillRect (innerArea().withY (getHeight() - 1).withHeight (1));
}

void QvxSettingsRow::paintTexts (juce::Graphics& g) const
{
    auto area = innerArea().withWidth (getTextWidth());
    if (highlighted && badge.isNotEmpty())
    {
        const auto pill = area.removeFromTop (badgeHeight).withWidth (textWidth (badgeFont(), badge) + 14);
        drawBox (g, pill, Palette::accent, {}, 4.0f);
        g.setColour (Palette::textOnAccent);
        g.setFont (badgeFont());
        g.drawText (badge, pill, juce::Justification::centred, false);
        area.removeFromTop (badgeGap);
    }

    g.setColour (Palette::text);
    drawElidedText (g, titleFont(), title, area.removeFromTop (titleHeight));
    g.setColour (Palette::secondaryText);
    drawParagraphs (g, smallFont(), description, area);
}

void QvxSettingsRow::paintValueText (juce::Graphics& g) const
{
    constexpr int width = 46;
    g.setColour (Palette::text);
    drawTabularText (g,
                     smallFont(),
                     valueText,
                     getLocalBounds().withTrimmedRight (rightMargin).removeFromRight (width),
                     juce::Justification::centredRight);
}

/** The text beside the button, underlined like an address. */
void QvxSettingsRow::paintAccentText (juce::Graphics& g) const
{
    auto area = innerArea().withRight (control->getX() - 10);
    area = area.removeFromRight (textWidth (smallFont(), accentText));
    g.setColour (Palette::accent);
    g.setFont (smallFont());
    g.drawText (accentText, area, juce::Justification::centredRight, false);
    g.fillRect (area.withY (area.getCentreY() + 5).withHeight (1));
}
