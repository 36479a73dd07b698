#include "Kit/TabularDigits.h"

/** Measured once for each font: clocks and bar numbers are laid out many times a second. */
static float measureWidestDigit (const juce::Font& font)
{
    float widest = 0.0f;
    for (auto digit = '0'; digit <= '9'; ++digit)
        widest = juce::jmax (widest, juce::GlyphArrangement::getStringWidth (font, juce::String::charToString (digit)));
    return widest;
}

float widestDigitWidth (const juce::Font& font)
{
    static std::vector<std::pair<juce::Font, float>> known;
    const auto found = std::ranges::find (known, font, &std::pair<juce::Font, float>::first);
    return found != known.end() ? found->second : known.emplace_back (font, measureWidestDigit (font)).second;
}

float layoutTabularText (juce::GlyphArrangement& glyphs, const juce::Font& font, const juce::String& text)
{
    const auto first = glyphs.getNumGlyphs();
    glyphs.addLineOfText (font, text, 0.0f, 0.0f);

    // Each digit goes to the middle of a cell, and what follows moves along.
    const auto cell = widestDigitWidth (font);
    float shift = 0.0f, width = 0.0f;
    for (int index = first; index < glyphs.getNumGlyphs(); ++index)
    {
        const auto& glyph = glyphs.getGlyph (index);
        const auto isDigit = juce::CharacterFunctions::isDigit (glyph.getCharacter());
        const auto room = isDigit ? cell - (glyph.getRight() - glyph.getLeft()) : 0.0f;
        width = glyph.getRight() + shift + room;
        glyphs.moveRangeOfGlyphs (index, 1, shift + room * 0.5f, 0.0f);
        shift += room;
    }
    return width;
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
