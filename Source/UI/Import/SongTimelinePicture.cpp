#include "Import/SongTimeline.h"

#include "Kit/Lettering.h"
#include "Kit/Palette.h"

// What the timeline draws.

void SongTimeline::paint (juce::Graphics& g)
{
    lanes.paint (g, laneArea(), range, sections);
    lanes.paintLegend (g, getLocalBounds().withTop (laneArea().getBottom()));
}

/** Boundaries and playhead cross the ruler. */
void SongTimeline::paintOverChildren (juce::Graphics& g)
{
    paintBoundaries (g);
    paintBarNumbers (g);
    paintPlayhead (g);
}

void SongTimeline::paintBoundaries (juce::Graphics& g) const
{
    constexpr int gripWidth = 12, gripHeight = 22;
    const auto places = layout();
    const juce::Graphics::ScopedSaveState state (g);
    g.reduceClipRegion (places.area);

    for (int index = 1; index < sections.getNumSections(); ++index)
    {
        const auto x = places.xOfBar (sections[index].startBar);
        const auto isActive = index == (boundaryDrag ? boundaryDrag->dragIndex : hoveredBoundary);
        const auto line = places.area.withX (x).withWidth (1);
        g.setColour (isActive ? Palette::accentHover : Palette::strongLine);
        g.fillRect (isActive ? line.expanded (1, 0) : line);

        const auto grip =
            juce::Rectangle<int> (x - gripWidth / 2, laneArea().getCentreY() - gripHeight / 2, gripWidth, gripHeight);
        g.setColour (isActive ? Palette::accentHover : Palette::strongLine.withAlpha (0.85f));
        g.fillRoundedRectangle (grip.toFloat(), 2.5f);
    }
}

/** Numbers where sections start and where the song ends, unless the ruler has one close by. */
void SongTimeline::paintBarNumbers (juce::Graphics& g) const
{
    constexpr int roomForNumber = 50, height = 14, gap = 3;
    const auto places = layout();
    const auto area = laneArea();
    const auto font = plainFont (9.0f);
    const auto drawNumber = [&] (const juce::String& text, int x, juce::Colour colour)
    {
        const auto width = textWidth (font, text) + 6;
        const juce::Rectangle<int> box { juce::jmin (x + gap, area.getRight() - width), area.getY(), width, height };
        g.setColour (Palette::well.withAlpha (0.85f));
        g.fillRoundedRectangle (box.toFloat(), 2.0f);
        g.setColour (colour);
        g.setFont (font);
        g.drawText (text, box, juce::Justification::centred, false);
    };

    std::vector<int> taken;
    for (auto bar : ruler.getTickBars())
        taken.push_back (places.xOfBar (bar));
    const auto isFree = [&] (int x)
    {
        return x >= area.getX() && x <= area.getRight()
               && std::ranges::none_of (taken, [x] (int other) { return std::abs (other - x) < roomForNumber; });
    };

    for (int index = 0; index < sections.getNumSections(); ++index)
    {
        const auto bar = sections[index].startBar, x = places.xOfBar (bar);
        if (boundaryDrag && boundaryDrag->dragIndex == index)
        {
            drawNumber (juce::String (bar), x, Palette::accentHover);
        }
        else if (isFree (x))
        {
            drawNumber (juce::String (bar), x, Palette::secondaryText);
            taken.push_back (x);
        }
    }

    const auto songBars = sections.getBarCount();
    if (const auto x = places.xOfBar (songBars + 1); songBars > 0 && isFree (x))
        drawNumber (juce::String (songBars + 1)
                        + (range.secondsPerBar > 0.0
                               ? juce::String::fromUTF8 (" · ") + describeTime (songBars * range.secondsPerBar)
                               : juce::String()),
                    x,
                    Palette::secondaryText);
}

//==============================================================================
/** Its line with the triangle on top; empty without a playhead. */
juce::Rectangle<int> SongTimeline::playheadArea() const
{
    constexpr int reach = 5;
    if (playheadBar <= 0.0)
        return {};

    const auto places = layout();
    const auto x = juce::jmin (places.xOfBar (juce::jmax (1.0, playheadBar)), places.area.getRight() - 1);
    return places.area.withX (x).withWidth (1).expanded (reach, 0);
}

void SongTimeline::paintPlayhead (juce::Graphics& g) const
{
    const auto area = playheadArea().toFloat();
    if (area.isEmpty())
        return;

    const auto line = area.withSizeKeepingCentre (1.0f, area.getHeight());
    g.setColour (Palette::well.withAlpha (0.55f));
    g.fillRect (line.expanded (1.0f, 0.0f));
    g.setColour (Palette::text);
    g.fillRect (line);

    const auto top = line.getTopLeft();
    juce::Path triangle;
    triangle.addTriangle (top.translated (-4.0f, 0.0f), top.translated (4.0f, 0.0f), top.translated (0.0f, 6.0f));
    g.fillPath (triangle);
}
