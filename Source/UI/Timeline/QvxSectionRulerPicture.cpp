#include "Timeline/QvxSectionRuler.h"

#include "Kit/BoxPainter.h"
#include "Kit/ControlColours.h"
#include "Kit/Lettering.h"
#include "Kit/Palette.h"

// What the section ruler draws.

static constexpr int sectionBandHeight = SectionTimeline::sectionBandHeight;
static constexpr float tightestLetters = 0.7f; ///< how far the letters of a section's name move together

static juce::Font sectionFont() { return boldFont (10.0f); }
static juce::Rectangle<int> labelAreaOf (juce::Rectangle<int> block) { return block.reduced (3, 0); }

/** How wide the letters of a section's name can be in an area; 1 is as wide as they are. */
static float sectionLabelScale (const juce::String& label, juce::Rectangle<int> area)
{
    const auto width = textWidth (sectionFont(), toUpperCaseLatin1 (label));
    return static_cast<float> (area.getWidth()) / static_cast<float> (juce::jmax (1, width));
}

/** The name of the section at a point, if its block is too narrow to show all of it. */
juce::String QvxSectionRuler::cutLabelAt (juce::Point<int> point) const
{
    const auto section =
        std::ranges::find_if (timeline.sections,
                              [&] (auto& candidate) { return timeline.blockOf (candidate).contains (point); });
    const auto isCut =
        section != timeline.sections.end()
        && sectionLabelScale (section->label, labelAreaOf (timeline.blockOf (*section))) < tightestLetters;
    return isCut ? section->label : juce::String();
}

//==============================================================================
void QvxSectionRuler::paint (juce::Graphics& g)
{
    g.setColour (Palette::surface);
    g.fillRect (getLocalBounds().withWidth (headWidth));
    g.setColour (Palette::well);
    g.fillRect (timeline.area);

    {
        const juce::Graphics::ScopedSaveState state (g);
        g.reduceClipRegion (timeline.area);
        paintSections (g);
        for (auto& mark : dotMarks)
            drawFindingMark (g, mark);
        paintMovedMarks (g);
        paintTicks (g);
        paintBoundaryDrag (g);
        paintLockHint (g);
    }

    g.setColour (Palette::line);
    g.fillRect (headWidth - 1, 0, 1, getHeight());
    g.fillRect (0, getHeight() - 1, getWidth(), 1);
}

static ControlColours sectionColours (bool isHighlighted, bool isPlaying)
{
    if (isHighlighted)
        return { Palette::warningSurface, Palette::warning, Palette::warning };
    if (isPlaying)
        return { Palette::accentSurface, Palette::accent, Palette::accent };
    return { Palette::raised, Palette::line, Palette::secondaryText };
}

/** In a narrow section the letters move together before the end of the word is cut. */
static void drawSectionLabel (juce::Graphics& g, const juce::String& label, juce::Rectangle<int> area)
{
    const auto scale = juce::jlimit (tightestLetters, 1.0f, sectionLabelScale (label, area));
    g.setFont (sectionFont().withHorizontalScale (scale));
    g.drawText (toUpperCaseLatin1 (label), area, juce::Justification::centred, false);
}

void QvxSectionRuler::paintSections (juce::Graphics& g) const
{
    for (int index = 0; auto& section : timeline.sections)
    {
        const auto isPlaying = index++ == currentSection;
        const auto block = timeline.blockOf (section);
        if (block.isEmpty() || ! g.clipRegionIntersects (block))
            continue;

        const auto isHighlighted = ! highlight.getIntersectionWith ({ section.startBar, section.toBar }).isEmpty();
        const auto colours = sectionColours (isHighlighted, isPlaying);
        drawBox (g, block, colours.fill, colours.outline, 3.0f);
        g.setColour (colours.content);
        drawSectionLabel (g, section.label, labelAreaOf (block));
    }
}

/** Small triangles at the top, where a boundary isn't where the template has it. */
void QvxSectionRuler::paintMovedMarks (juce::Graphics& g) const
{
    constexpr float size = 4.0f;
    g.setColour (Palette::text);
    for (auto bar : movedBoundaries)
    {
        if (bar <= 1 || ! std::ranges::binary_search (boundaryBars, bar))
            continue;

        const auto x = static_cast<float> (timeline.xOfBar (bar));
        juce::Path triangle;
        triangle.addTriangle ({ x - size, 0.0f }, { x + size, 0.0f }, { x, size });
        g.fillPath (triangle);
    }
}

void QvxSectionRuler::paintTicks (juce::Graphics& g) const
{
    static const juce::Colour tickColour { 0xff2c3138 }, timeColour { 0xff5d636b };
    constexpr int labelWidth = 46, labelHeight = 12;

    for (auto bar : tickBars)
    {
        const auto x = timeline.xOfBar (bar);
        g.setColour (tickColour);
        g.fillRect (x, sectionBandHeight, 1, getHeight() - sectionBandHeight);

        juce::Rectangle<int> label { x + 4, sectionBandHeight, labelWidth, labelHeight };
        g.setFont (plainFont (9.0f));
        g.setColour (Palette::secondaryText);
        g.drawText (juce::String (bar), label, juce::Justification::centredLeft, false);

        if (timeline.visibleRange.secondsPerBar > 0.0)
        {
            g.setColour (timeColour);
            g.drawText (describeTime ((bar - 1) * timeline.visibleRange.secondsPerBar),
                        label.translated (0, labelHeight),
                        juce::Justification::centredLeft,
                        false);
        }
    }
}

//==============================================================================
void QvxSectionRuler::paintBoundaryDrag (juce::Graphics& g) const
{
    const auto boundary = isDraggingBoundary() ? drag->dragIndex : hoveredBoundary;
    if (boundary <= 0)
        return;

    const auto bar = timeline.startOfSection (boundary);
    g.setColour (Palette::accent);
    g.fillRect (timeline.xOfBar (bar) - 1, 2, 2, sectionBandHeight);

    if (isDraggingBoundary())
        paintBubble (g, bar, boldFont (9.0f), getDragLabel(), Palette::accent);
}

void QvxSectionRuler::paintLockHint (juce::Graphics& g) const
{
    if (lockHintBar > 0 && lockReason.isNotEmpty())
        paintBubble (g, lockHintBar, plainFont (9.0f), lockReason, Palette::strongLine);
}

/** A short text below a boundary, moved sideways as far as it takes to keep it in sight. */
void QvxSectionRuler::paintBubble (juce::Graphics& g,
                                   int bar,
                                   const juce::Font& font,
                                   const juce::String& text,
                                   juce::Colour outline) const
{
    constexpr int height = 18, margin = 7;
    const auto width = textWidth (font, text) + 2 * margin;
    const auto bubble = juce::Rectangle<int> (timeline.xOfBar (bar) - width / 2, sectionBandHeight + 2, width, height)
                            .constrainedWithin (timeline.area);

    drawBox (g, bubble, Palette::raised, outline, 3.0f);
    g.setColour (Palette::text);
    drawElidedText (g, font, text, bubble.reduced (margin, 0), juce::Justification::centred);
}
