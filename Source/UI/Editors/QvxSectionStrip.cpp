#include "Editors/QvxSectionStrip.h"

#include "Kit/Lettering.h"
#include "Kit/Palette.h"
#include "Kit/Rounding.h"
#include "Numbers/NumberRules.h"

static constexpr int margin = 6;
static constexpr int blockGap = 2;

QvxSectionStrip::QvxSectionStrip (TemplateSectionEdits& shownSections)
    : edits (shownSections)
{
}

void QvxSectionStrip::sectionsChanged()
{
    wordMenu.cancel();
    if (! edits.isEditing())
        setHoveredBoundary (-1);

    setTooltip (edits.isEditing()
                    ? TRANS ("Click a section to give it another name. Drag a boundary to move it by four "
                             "bars, with Alt held by single bars")
                    : juce::String());
    repaint();
}

//==============================================================================
QvxSectionStrip::Rows QvxSectionStrip::layoutRows() const
{
    Rows rows;
    rows.blockArea = getLocalBounds().reduced (margin);
    rows.rulerArea = rows.blockArea.removeFromBottom (edits.isEditing() ? 14 : 0);
    rows.labelArea = rows.blockArea.removeFromBottom (18);
    return rows;
}

int QvxSectionStrip::xForBar (int bar) const
{
    const auto totalBars = edits.totalBars();
    const auto width = layoutRows().blockArea.getWidth();
    return totalBars > 0 ? margin + roundToEven (static_cast<double> (width) * (bar - 1) / totalBars) : margin;
}

int QvxSectionStrip::barForX (int x) const
{
    const auto totalBars = edits.totalBars();
    const auto width = layoutRows().blockArea.getWidth();
    if (totalBars <= 0 || width <= 0)
        return 1;
    return juce::jlimit (1, totalBars, roundAwayFromZero (static_cast<double> (totalBars) * (x - margin) / width) + 1);
}

juce::Rectangle<int> QvxSectionStrip::blockBounds (int index) const
{
    const auto left = xForBar (edits.startBar (index)), right = xForBar (edits.startBar (index + 1));
    return layoutRows().blockArea.withX (left).withRight (right);
}

int QvxSectionStrip::boundaryAt (int x) const
{
    for (int i = 1; i < edits.count(); ++i)
    {
        const auto narrower = juce::jmin (blockBounds (i - 1).getWidth(), blockBounds (i).getWidth());
        if (std::abs (x - blockBounds (i).getX()) <= juce::jlimit (1, 4, narrower / 3))
            return i;
    }
    return -1;
}

int QvxSectionStrip::blockAt (int x) const
{
    for (int i = 0; i < edits.count(); ++i)
        if (const auto block = blockBounds (i); x >= block.getX() && x < block.getRight())
            return i;
    return -1;
}

//==============================================================================
void QvxSectionStrip::setHoveredBoundary (int boundary)
{
    if (hoveredBoundary == boundary)
        return;

    hoveredBoundary = boundary;
    setMouseCursor (boundary >= 0 ? juce::MouseCursor::LeftRightResizeCursor : juce::MouseCursor::NormalCursor);
    repaint();
}

void QvxSectionStrip::mouseMove (const juce::MouseEvent& event)
{
    setHoveredBoundary (edits.isEditing() ? boundaryAt (event.x) : -1);
}

void QvxSectionStrip::mouseExit (const juce::MouseEvent&) { setHoveredBoundary (-1); }

void QvxSectionStrip::mouseDown (const juce::MouseEvent& event)
{
    wordMenu.cancel();
    edits.startBoundaryDrag (boundaryAt (event.x));
}

void QvxSectionStrip::mouseDrag (const juce::MouseEvent& event)
{
    const auto bar = barForX (event.x);
    edits.dragBoundaryTo (event.mods.isAltDown() ? bar : tarnik::roundToPhraseStart (bar));
}

void QvxSectionStrip::mouseUp (const juce::MouseEvent& event)
{
    if (edits.getDraggedBoundary() >= 0)
    {
        edits.finishBoundaryDrag();
        return;
    }

    const auto block = blockAt (event.x);
    if (edits.isEditing() && block >= 0 && boundaryAt (event.x) < 0
        && ! event.source.hasMovedSignificantlySincePressed() && event.getNumberOfClicks() == 1)
        wordMenu.start (DelayedCall::doubleClickMs,
                        [this, block, place = event.getPosition()] { showSectionWordMenu (block, place); });
}

void QvxSectionStrip::mouseDoubleClick (const juce::MouseEvent& event)
{
    if (const auto boundary = boundaryAt (event.x); boundary >= 0)
    {
        edits.mergeWithPrevious (boundary);
        return;
    }

    const auto index = blockAt (event.x);
    if (index < 0)
        return;

    const auto block = blockBounds (index);
    const auto bars = edits.getSections()[index].bars;
    edits.splitSection (index, edits.startBar (index) + bars * (event.x - block.getX()) / block.getWidth());
}

//==============================================================================
juce::PopupMenu QvxSectionStrip::makeWordMenu (int index) const
{
    const auto& section = edits.getSections()[index];
    const auto& table = edits.getWordTable();
    const auto current = table.indexOf (section.word, section.baseName);

    juce::PopupMenu menu;
    menu.setLookAndFeel (&getLookAndFeel());
    for (int i = 0; i < table.sectionWords.size(); ++i)
        menu.addItem (i + 1, table.sectionWords[i], true, i == current);
    return menu;
}

void QvxSectionStrip::showSectionWordMenu (int index, juce::Point<int> place)
{
    if (index >= edits.count() || edits.getWordTable().sectionWords.isEmpty())
        return;

    const auto target = juce::Rectangle<int> (1, 1).withPosition (localPointToGlobal (place));
    makeWordMenu (index).showMenuAsync (
        juce::PopupMenu::Options().withTargetScreenArea (target),
        [strip = SafePointer (this), index, word = edits.getSections()[index].word] (int result)
        {
            if (strip != nullptr)
                strip->sectionWordChosen (index, word, result);
        });
}

void QvxSectionStrip::sectionWordChosen (int index, const juce::String& wordBefore, int result)
{
    // The sections may have changed while the menu was open.
    const auto& table = edits.getWordTable();
    if (result > 0 && result <= table.sectionWords.size() && index < edits.count()
        && edits.getSections()[index].word == wordBefore)
        edits.renameSection (index, table.sectionWords[result - 1], table.baseNames[result - 1]);
}

//==============================================================================
void QvxSectionStrip::paint (juce::Graphics& g)
{
    g.setColour (Palette::well);
    g.fillRoundedRectangle (getLocalBounds().toFloat(), 6.0f);
    if (edits.totalBars() <= 0)
        return;

    for (int i = 0; i < edits.count(); ++i)
        drawBlock (g, i);

    if (! edits.isEditing())
        return;

    drawBarRuler (g, layoutRows().rulerArea);
    for (int i = 1; i < edits.count(); ++i)
        drawBoundary (g, i);
}

/** The area under the course of a section's energy. */
static juce::Path energyShape (juce::Rectangle<float> block, const QvxTemplateRows::Section& section)
{
    const auto energy = static_cast<float> (juce::jlimit (0.0, 100.0, section.energy) / 100.0);
    juce::Path shape;
    if (section.shape != 1 && section.shape != 2)
    {
        const auto height = static_cast<float> (roundToEven (block.getHeight() * energy));
        shape.addRectangle (block.removeFromBottom (height));
        return shape;
    }

    const auto slope = section.shape == 1 ? 0.125f : -0.125f;
    const auto heightAt = [&] (float level)
    { return block.getBottom() - block.getHeight() * juce::jlimit (0.0f, 1.0f, level); };
    shape.startNewSubPath (block.getBottomLeft());
    shape.lineTo (block.getX(), heightAt (energy - slope));
    shape.lineTo (block.getRight(), heightAt (energy + slope));
    shape.lineTo (block.getBottomRight());
    shape.closeSubPath();
    return shape;
}

void QvxSectionStrip::drawBlock (juce::Graphics& g, int index) const
{
    auto block = blockBounds (index);
    if (block.isEmpty())
        return;

    block.removeFromRight (blockGap);
    g.setColour (Palette::raised);
    g.fillRect (block);

    const auto& section = edits.getSections()[index];
    g.setColour (Palette::accent.withAlpha (0.65f));
    g.fillPath (energyShape (block.toFloat(), section));

    constexpr int narrowestLabel = 24;
    if (block.getWidth() < narrowestLabel)
        return;

    const auto labels = layoutRows().labelArea;
    g.setColour (Palette::softText);
    drawElidedText (g,
                    plainFont (10.0f),
                    section.word,
                    block.withY (labels.getY()).withHeight (labels.getHeight()),
                    juce::Justification::centred);
}

void QvxSectionStrip::drawBoundary (juce::Graphics& g, int index) const
{
    const auto block = blockBounds (index);
    g.setColour (Palette::accent);
    g.fillRect (block.withX (block.getX() - 1).withWidth (2));

    if (index == hoveredBoundary || index == edits.getDraggedBoundary())
        g.fillRoundedRectangle (
            juce::Rectangle (block.getX() - 3, block.getY() + block.getHeight() / 2 - 9, 6, 18).toFloat(),
            3.0f);
}

void QvxSectionStrip::drawBarRuler (juce::Graphics& g, juce::Rectangle<int> row) const
{
    constexpr int narrowestStep = 46, labelGap = 4, labelWidth = 44;
    const auto totalBars = edits.totalBars();
    if (row.isEmpty())
        return;

    auto step = 16;
    while (step < totalBars
           && static_cast<juce::int64> (step) * row.getWidth() < static_cast<juce::int64> (narrowestStep) * totalBars)
        step *= 2;

    for (int bar = 1; bar <= totalBars; bar += step)
    {
        const auto tick = row.withX (xForBar (bar)).withWidth (1);
        g.setColour (Palette::line);
        g.fillRect (tick);
        g.setColour (Palette::quietText);
        drawElidedText (g, plainFont (10.0f), juce::String (bar), tick.translated (labelGap, 0).withWidth (labelWidth));
    }
}
