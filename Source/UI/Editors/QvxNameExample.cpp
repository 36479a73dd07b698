#include "Editors/QvxNameExample.h"

#include "Kit/BoxPainter.h"
#include "Kit/Lettering.h"
#include "Kit/Palette.h"

static constexpr int headingHeight = 10, rowHeight = 20;
static constexpr int widthOfTwoColumns = 300;

int QvxNameExample::heightForWidth (int width) { return (width < widthOfTwoColumns ? 190 : 110) + headingHeight; }

static void paintFileName (juce::Graphics& g, juce::Rectangle<int> row, const juce::String& name)
{
    const auto glyph = row.removeFromLeft (11).withSizeKeepingCentre (11, 13).toFloat();
    g.setColour (Palette::well);
    g.fillRoundedRectangle (glyph, 2.0f);
    g.setColour (Palette::good.withAlpha (0.75f));
    g.fillRoundedRectangle (glyph.withWidth (3.0f), 1.0f);

    g.setColour (Palette::softText);
    drawElidedText (g, plainFont (11.0f), name, row.withTrimmedLeft (7));
}

void QvxNameExample::paint (juce::Graphics& g)
{
    drawBox (g, getLocalBounds(), Palette::well, Palette::line, 9.0f);

    auto area = getLocalBounds().reduced (12);
    g.setColour (Palette::quietText);
    g.setFont (boldFont (headingHeight));
    g.drawText (TRANS ("NAMES LIKE THIS WORK BEST"),
                area.removeFromTop (headingHeight),
                juce::Justification::centredLeft,
                false);
    area.removeFromTop (6);

    // Read line by line in two columns, or down the only one.
    constexpr const char* names[] = { "01_Kick.wav",  "05_Bass.wav", "02_HiHat1.wav",  "06_Synth1.wav",
                                      "03_Claps.wav", "07_Lead.wav", "04_Shakers.wav", "08_Vocal.wav" };
    constexpr int columnGap = 18;
    const auto columns = getWidth() < widthOfTwoColumns ? 1 : 2;
    const auto columnWidth = (area.getWidth() - (columns - 1) * columnGap) / columns;

    int place = 0;
    for (auto* name : names)
    {
        const auto column = place % columns, line = place / columns;
        const juce::Rectangle<int> row (area.getX() + column * (columnWidth + columnGap),
                                        area.getY() + line * rowHeight,
                                        columnWidth,
                                        rowHeight);
        paintFileName (g, row.getIntersection (area), name);
        ++place;
    }
}
