#include "Kit/TabularDigits.h"

static constexpr auto digits = "0123456789";

static float naturalWidth (const juce::Font& font, const juce::String& text)
{
    return juce::GlyphArrangement::getStringWidth (font, text);
}

float widestDigitWidth (const juce::Font& font)
{
    float widest = 0.0f;
    for (auto digit : juce::String (digits))
        widest = juce::jmax (widest, naturalWidth (font, juce::String::charToString (digit)));
    return widest;
}

float layoutTabularText (juce::GlyphArrangement& glyphs, const juce::Font& font, const juce::String& text)
{
    const auto cell = widestDigitWidth (font);
    float x = 0.0f;

    for (int start = 0; start < text.length();)
    {
        const auto run = text.substring (start).initialSectionNotContaining (digits);
        if (run.isNotEmpty())
        {
            glyphs.addLineOfText (font, run, x, 0.0f);
            x += naturalWidth (font, run);
            start += run.length();
            continue;
        }

        const auto digit = text.substring (start, start + 1);
        glyphs.addLineOfText (font, digit, x + (cell - naturalWidth (font, digit)) * 0.5f, 0.0f);
        x += cell;
        ++start;
    }

    return x;
}

float getTabularTextWidth (const juce::Font& font, const juce::String& text)
{
    juce::GlyphArrangement glyphs;
    return layoutTabularText (glyphs, font, text);
}

void drawTabularText (juce::Graphics& g,
                      const juce::Font& font,
                      const juce::String& text,
                      juce::Rectangle<int> area,
                      juce::Justification justification)
{
    juce::GlyphArrangement glyphs;
    const auto width = layoutTabularText (glyphs, font, text);

    auto x = static_cast<float> (area.getX());
    if (justification.testFlags (juce::Justification::horizontallyCentred))
        x = static_cast<float> (area.getCentreX()) - width * 0.5f;
    else if (justification.testFlags (juce::Justification::right))
        x = static_cast<float> (area.getRight()) - width;

    auto y = static_cast<float> (area.getCentreY()) + (font.getAscent() - font.getDescent()) * 0.5f;
    if (justification.testFlags (juce::Justification::top))
        y = static_cast<float> (area.getY()) + font.getAscent();
    else if (justification.testFlags (juce::Justification::bottom))
        y = static_cast<float> (area.getBottom()) - font.getDescent();

    glyphs.draw (g, juce::AffineTransform::translation (x, y));
}

void drawTabularTextAt (juce::Graphics& g, const juce::Font& font, const juce::String& text, float x, float baselineY)
{
    juce::GlyphArrangement glyphs;
    layoutTabularText (glyphs, font, text);
    glyphs.draw (g, juce::AffineTransform::translation (x, baselineY));
}
