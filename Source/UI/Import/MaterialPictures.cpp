#include "Import/MaterialPictures.h"

#include "Kit/Palette.h"

namespace
{
/** Draws one picture. All places are measured from the left end of its middle line. */
class Painter
{
public:
    Painter (juce::Graphics& graphics, juce::Point<int> leftMiddle, float pictureAlpha)
        : g (graphics),
          origin (leftMiddle),
          alpha (pictureAlpha)
    {
    }

    void drawArrow()
    {
        const auto tip = origin.toFloat().translated (60.0f, 0.0f);
        juce::Path arrow;
        arrow.addTriangle (tip.translated (-6.0f, -4.0f), tip, tip.translated (-6.0f, 4.0f));
        g.setColour (Palette::quietText.withMultipliedAlpha (alpha));
        g.fillPath (arrow);
    }

    void drawBar (juce::Colour colour, int x, int y, int width, int height)
    {
        g.setColour (colour.withMultipliedAlpha (alpha));
        g.fillRect (origin.x + x, origin.y + y, width, height);
    }

    /** A few tracks with a cell for each part of the song that they play in. */
    struct Lanes
    {
        std::initializer_list<std::string_view> rows; ///< '#' where a track plays
        int rowDistance;
        int cellHeight;
    };

    void drawPictureGrid (const Lanes& lanes, int x, juce::Colour colour, juce::Colour highlight, int highlightedRow)
    {
        constexpr int cellDistance = 6, cellWidth = 5;
        int row = 0;
        for (auto cells : lanes.rows)
        {
            for (size_t cell = 0; cell < cells.size(); ++cell)
                if (cells[cell] == '#')
                    drawBar (row == highlightedRow ? highlight : colour,
                             x + static_cast<int> (cell) * cellDistance,
                             row * lanes.rowDistance - 9,
                             cellWidth,
                             lanes.cellHeight);
            ++row;
        }
    }

private:
    juce::Graphics& g;
    const juce::Point<int> origin;
    const float alpha;
};
} // namespace

void drawMaterialPicture (juce::Graphics& g, MaterialPicture picture, juce::Rectangle<int> area, float alpha)
{
    constexpr int resultX = 62;
    const auto dim = Palette::strongLine, light = Palette::softText, accent = Palette::accent;
    const Painter::Lanes arrangement { { ".#######.", "..#####..", "...##.##.", "....##..." }, 5, 3 };
    const Painter::Lanes variants { { ".#####.#.", "..##.####", "##.###.#." }, 7, 4 };

    Painter painter (g, { area.getX(), area.getCentreY() }, alpha);
    painter.drawArrow();

    switch (picture)
    {
        case MaterialPicture::mixToSections:
            painter.drawBar (dim, 0, -8, 38, 16);
            painter.drawBar (light, resultX, -8, 10, 16);
            painter.drawBar (light, resultX + 11, -8, 8, 16);
            painter.drawBar (accent, resultX + 20, -8, 14, 16);
            painter.drawBar (light, resultX + 35, -8, 7, 16);
            painter.drawBar (light, resultX + 43, -8, 10, 16);
            break;
        case MaterialPicture::loopsToArrangement:
            for (int loop = 0; loop < 4; ++loop)
                painter.drawBar (dim, 0, 5 * loop - 9, 19, 3);
            painter.drawPictureGrid (arrangement, resultX, light, accent, 3);
            break;
        case MaterialPicture::sessionToArrangement:
            for (int clip = 0; clip < 3; ++clip)
                painter.drawBar (dim, 4 * clip, 6 * clip - 9, 25 - 6 * clip, 3);
            painter.drawPictureGrid (arrangement, resultX, light, accent, 3);
            break;
        case MaterialPicture::stemsToVariants:
            painter.drawPictureGrid (arrangement, 0, dim, dim, -1);
            painter.drawPictureGrid (variants, resultX, light, accent, 1);
            break;
    }
}
