#include "Kit/Paragraphs.h"

juce::StringArray splitParagraphs (const juce::String& text)
{
    juce::StringArray paragraphs;
    paragraphs.addLines (text);
    if (text.endsWithChar ('\n'))
        paragraphs.add ({});
    if (paragraphs.isEmpty())
        paragraphs.add (text);
    return paragraphs;
}

static juce::GlyphArrangement wrapParagraph (const juce::Font& font, const juce::String& paragraph, int width)
{
    juce::GlyphArrangement glyphs;
    if (paragraph.isNotEmpty() && width > 0)
        glyphs.addJustifiedText (font,
                                 paragraph,
                                 0.0f,
                                 font.getAscent(),
                                 static_cast<float> (width),
                                 juce::Justification::topLeft);
    return glyphs;
}

static int countLines (const juce::GlyphArrangement& glyphs)
{
    int lines = 1;
    for (int i = 0, counted = 0; i < glyphs.getNumGlyphs(); ++i)
    {
        if (glyphs.getGlyph (i).getBaselineY() > glyphs.getGlyph (counted).getBaselineY() + 0.5f)
        {
            counted = i;
            ++lines;
        }
    }
    return lines;
}

void drawParagraphs (juce::Graphics& g, const juce::Font& font, const juce::String& text, juce::Rectangle<int> area)
{
    if (text.isEmpty() || area.getWidth() <= 0)
        return;

    auto top = static_cast<float> (area.getY());
    for (auto& paragraph : splitParagraphs (text))
    {
        const auto glyphs = wrapParagraph (font, paragraph, area.getWidth());
        glyphs.draw (g, juce::AffineTransform::translation (static_cast<float> (area.getX()), top));
        top += font.getHeight() * static_cast<float> (countLines (glyphs));
    }
}

int measureParagraphs (const juce::Font& font, const juce::String& text, int width)
{
    if (text.isEmpty())
        return 0;

    int lines = 0;
    for (auto& paragraph : splitParagraphs (text))
        lines += countLines (wrapParagraph (font, paragraph, width));
    return static_cast<int> (std::ceil (font.getHeight() * static_cast<float> (lines)));
}
