#include "Import/AssistantCard.h"

#include "Kit/BoxPainter.h"
#include "Kit/Lettering.h"
#include "Kit/Palette.h"

void drawAssistantCard (juce::Graphics& g, juce::Rectangle<int> card)
{
    if (! card.isEmpty())
        drawBox (g, card, Palette::surface, Palette::line, 9.0f);
}

void drawCardLabel (juce::Graphics& g, juce::Rectangle<int> area, const juce::String& text)
{
    g.setColour (Palette::secondaryText);
    g.setFont (makeCapsFont (cardLabelHeight));
    g.drawText (text, area.withHeight (cardLabelHeight), juce::Justification::centredLeft, false);
}

void fitScrolledList (juce::Viewport& viewport, juce::Component& list, int listHeight)
{
    const auto barWidth = listHeight > viewport.getHeight() ? viewport.getScrollBarThickness() : 0;
    list.setSize (juce::jmax (0, viewport.getWidth() - barWidth), listHeight);
}
