#include "Editors/QvxNameChips.h"

#include "Kit/BoxPainter.h"
#include "Kit/Callbacks.h"
#include "Kit/Lettering.h"
#include "Kit/Palette.h"

static juce::Font nameFont() { return plainFont (11.5f); }

void QvxNameChips::show (juce::StringArray newNames, juce::StringArray newPicked, bool canBePicked)
{
    names = std::move (newNames);
    picked = std::move (newPicked);
    clickable = canBePicked;
    setMouseCursor (clickable ? juce::MouseCursor::PointingHandCursor : juce::MouseCursor::NormalCursor);
    repaint();
}

std::vector<juce::Rectangle<int>> QvxNameChips::chipBounds (int width) const
{
    constexpr int height = 22, gap = 6, rowDistance = 28;
    std::vector<juce::Rectangle<int>> chips;
    juce::Point<int> next;
    for (auto& name : names)
    {
        const auto chipWidth = textWidth (nameFont(), name) + 32;
        if (next.x > 0 && next.x + chipWidth > width)
            next = { 0, next.y + rowDistance };

        chips.push_back ({ next.x, next.y, chipWidth, height });
        next.x += chipWidth + gap;
    }
    return chips;
}

int QvxNameChips::getPreferredHeight (int width) const
{
    const auto chips = chipBounds (width);
    return chips.empty() ? 0 : chips.back().getBottom();
}

void QvxNameChips::mouseDown (const juce::MouseEvent& event)
{
    const auto chips = chipBounds (getWidth());
    const auto found = std::ranges::find_if (chips, [&] (auto& chip) { return chip.contains (event.getPosition()); });
    if (clickable && found != chips.end())
        callSafely (onNameClicked, names[static_cast<int> (found - chips.begin())]);
}

void QvxNameChips::paint (juce::Graphics& g)
{
    const auto chips = chipBounds (getWidth());
    for (int i = 0; i < names.size(); ++i)
    {
        const auto chip = chips[i];
        const auto place = picked.indexOf (names[i]);
        const auto isPicked = place >= 0;
        drawBox (g,
                 chip,
                 isPicked ? Palette::accent.withAlpha (0.16f) : Palette::well,
                 isPicked ? Palette::accent : Palette::line,
                 4.0f);

        g.setColour (isPicked ? Palette::accent : Palette::softText);
        drawElidedText (g, nameFont(), names[i], chip.withTrimmedLeft (23));
        if (isPicked)
            drawElidedText (g, boldFont (9.5f), juce::String (place + 1), chip.withTrimmedLeft (9).withWidth (14));
    }
}
