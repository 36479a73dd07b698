#include "Basics/Placeholders.h"
#include "Editors/QvxGenreWindow.h"
#include "Kit/BoxPainter.h"
#include "Kit/Lettering.h"
#include "Kit/Palette.h"

static constexpr int margin = 20;
static constexpr int stripHeight = 54; ///< of the buttons below the list and below the page
static constexpr int buttonHeight = 32;
static constexpr int labelHeight = 14;

juce::Rectangle<int> QvxGenreWindow::panelBounds() const
{
    return getLocalBounds().withSizeKeepingCentre (juce::jlimit (0, 880, getWidth() - 40),
                                                   juce::jlimit (0, 560, getHeight() - 40));
}

void QvxGenreWindow::resized()
{
    areas = {};
    auto rest = areas.panel = panelBounds();
    areas.header = rest.removeFromTop (48);

    auto column = areas.listColumn = rest.removeFromLeft (214);
    areas.listStrip = column.removeFromBottom (stripHeight);
    areas.listHint = areas.listStrip.withTrimmedLeft (84).withTrimmedRight (8);
    listViewport.setBounds (column.withTrimmedRight (1));
    list.setSize (list.getWidth(), list.getPreferredHeight()); // decides whether a scroll bar narrows the rows
    list.setSize (listViewport.getMaximumVisibleWidth(), list.getHeight());
    newButton.setBounds (areas.listStrip.getX() + 14, areas.listStrip.getY() + 14, 26, 26);
    removeButton.setBounds (newButton.getBounds().translated (34, 0));

    areas.strip = rest.removeFromBottom (stripHeight);
    auto buttons = areas.strip.reduced (margin, (stripHeight - buttonHeight) / 2);
    const auto place = [&] (QvxButton& button, int gap)
    {
        button.setBounds (buttons.removeFromRight (button.getIdealWidth()));
        buttons.removeFromRight (gap);
    };
    place (closeButton, 12);
    place (saveButton, 8);
    place (revertButton, 0);

    auto page = layoutTitle (rest.reduced (margin, 0).withTrimmedTop (18).withTrimmedBottom (14));
    layoutFields (page);
    layoutNames (page);
    updateButtons();
}

juce::Rectangle<int> QvxGenreWindow::layoutTitle (juce::Rectangle<int> page)
{
    auto block = page.removeFromTop (44);
    duplicateButton.setBounds (block.removeFromRight (duplicateButton.getIdealWidth()).withHeight (buttonHeight));
    block.removeFromRight (12);
    areas.title = block.removeFromTop (24);
    areas.subtitle = block;
    return page.withTrimmedTop (10);
}

void QvxGenreWindow::layoutFields (juce::Rectangle<int>& page)
{
    constexpr int fieldHeight = 30, columnGap = 18;
    auto right = page.removeFromTop (62);
    auto left = right.removeFromLeft ((right.getWidth() - columnGap) / 2);
    right.removeFromLeft (columnGap);

    areas.nameLabel = left.removeFromTop (labelHeight);
    nameField.setBounds (left.removeFromTop (fieldHeight));
    areas.borrowLabel = right.removeFromTop (labelHeight);
    borrowDropdown.setBounds (right.removeFromTop (fieldHeight));
    areas.borrowHint = right.withTrimmedTop (4);

    page.removeFromTop (8);
    if (isBuiltInChosen())
        return;

    areas.orderLabel = page.removeFromTop (labelHeight);
    page.removeFromTop (4);
    areas.order = page.removeFromTop (58);
    page.removeFromTop (12);
}

void QvxGenreWindow::layoutNames (juce::Rectangle<int> page)
{
    if (isBuiltInChosen())
    {
        areas.info = page.removeFromBottom (74);
        sectionNameField.setBounds ({});
    }
    else
    {
        sectionNameField.setBounds (page.removeFromBottom (28));
        areas.entryLabel = page.removeFromBottom (20).withHeight (labelHeight);
    }
    sectionNameField.setVisible (! sectionNameField.getBounds().isEmpty());
    page.removeFromBottom (14);

    areas.chipsLabel = page.removeFromTop (labelHeight);
    chipsViewport.setBounds (page.withTrimmedTop (4));
}

/** Names that have no room are reached by scrolling. */
void QvxGenreWindow::layoutChips()
{
    auto width = chipsViewport.getWidth();
    if (chips.getPreferredHeight (width) > chipsViewport.getHeight())
        width -= chipsViewport.getScrollBarThickness();
    chips.setSize (width, chips.getPreferredHeight (width));
}

//==============================================================================
void QvxGenreWindow::paint (juce::Graphics& g)
{
    paintPanel (g, juce::Colours::transparentBlack);
    {
        const juce::Graphics::ScopedSaveState state (g);
        juce::Path shape;
        shape.addRoundedRectangle (areas.panel, cornerSize());
        g.reduceClipRegion (shape);
        drawStrips (g);
    }
    outlineBox (g, areas.panel, Palette::line, cornerSize());

    drawTitle (g);
    drawFieldLabel (g, areas.nameLabel, TRANS ("Name"));
    drawFieldLabel (g, areas.borrowLabel, TRANS ("Borrows its measured tables from"));
    g.setColour (Palette::quietText);
    drawElidedText (g,
                    plainFont (11.0f),
                    isBuiltInChosen() ? TRANS ("nothing, these are its own")
                                      : TRANS ("section lengths, order, share, position"),
                    areas.borrowHint);

    if (isBuiltInChosen())
    {
        drawFieldLabel (g, areas.chipsLabel, TRANS ("Its section names"));
        drawInfo (g);
        return;
    }

    drawOrder (g);
    drawFieldLabel (g, areas.chipsLabel, TRANS ("Section names, click to pick"), TRANS ("click again to drop it"));
    drawFieldLabel (g,
                    areas.entryLabel,
                    TRANS ("Add a section name of your own"),
                    TRANS ("not in the list above? type it, then Return"));
}

void QvxGenreWindow::drawStrips (juce::Graphics& g) const
{
    g.setColour (Palette::surface);
    g.fillRect (areas.listColumn);
    g.setColour (Palette::line);
    g.fillRect (areas.listColumn.withLeft (areas.listColumn.getRight() - 1));
    g.fillRect (areas.listStrip.withHeight (1));
    g.fillRect (areas.strip.withHeight (1));
    g.fillRect (areas.header.withTop (areas.header.getBottom() - 1));

    g.setColour (Palette::text);
    drawElidedText (g, boldFont (14.0f), TRANS ("Genre Editor"), areas.header.reduced (margin, 0));

    g.setColour (Palette::quietText);
    g.setFont (plainFont (10.5f));
    g.drawFittedText (isBuiltInChosen() ? TRANS ("built in,\ncannot be removed") : TRANS ("new / remove"),
                      areas.listHint,
                      juce::Justification::centredLeft,
                      2,
                      1.0f);

    const auto problem = validationMessage();
    drawElidedText (g,
                    plainFont (11.0f),
                    problem.isEmpty() ? TRANS ("Borrowed numbers, your words.") : problem,
                    areas.strip.withTrimmedLeft (margin).withRight (revertButton.getX() - margin));
}

void QvxGenreWindow::drawTitle (juce::Graphics& g) const
{
    const auto* genre = chosenGenre();
    g.setColour (Palette::text);
    drawElidedText (g, boldFont (16.0f), genre != nullptr ? genre->name : TRANS ("Nothing chosen"), areas.title);

    juce::String subtitle;
    if (genre == nullptr)
        subtitle = TRANS ("Choose one on the left, or press + for a new one");
    else if (genre->builtIn)
        subtitle = fillPlaceholders (TRANS ("Built in, NUM section names, measured, not borrowed"),
                                     { { "NUM", juce::String (genre->sectionNames.size()) } });
    else
        subtitle = fillPlaceholders (TRANS ("Yours, borrows the measured tables of NAME"),
                                     { { "NAME", borrowDropdown.getSelectedText() } });
    g.setColour (Palette::secondaryText);
    drawElidedText (g, plainFont (11.5f), subtitle, areas.subtitle);
}

void QvxGenreWindow::drawFieldLabel (juce::Graphics& g,
                                     juce::Rectangle<int> row,
                                     const juce::String& label,
                                     const juce::String& hint) const
{
    row.removeFromBottom (2);
    g.setColour (Palette::quietText);
    drawElidedText (g, boldFont (10.0f), toUpperCaseLatin1 (label), row, juce::Justification::bottomLeft);
    drawElidedText (g, plainFont (11.0f), hint, row, juce::Justification::bottomRight);
}

void QvxGenreWindow::drawOrder (juce::Graphics& g) const
{
    drawFieldLabel (g, areas.orderLabel, TRANS ("The order"), TRANS ("your word, and the place it takes"));
    g.setColour (Palette::well);
    g.fillRoundedRectangle (areas.order.toFloat(), 4.0f);

    const auto slots = juce::jmax (1, places.size());
    for (int i = 0; i < slots; ++i)
    {
        const auto left = areas.order.getWidth() * i / slots, right = areas.order.getWidth() * (i + 1) / slots;
        auto slot = areas.order.withX (areas.order.getX() + left).withWidth (right - left).reduced (3, 3);
        const auto isTaken = i < picked.size();
        const auto cell = slot.removeFromTop (22);
        constexpr auto centred = juce::Justification::centred;

        drawBox (g,
                 cell,
                 isTaken ? Palette::accent.withAlpha (0.18f) : Palette::raised,
                 isTaken ? Palette::accent : Palette::quietText,
                 3.0f);
        g.setColour (isTaken ? Palette::accent : Palette::quietText);
        drawElidedText (g, boldFont (10.5f), isTaken ? picked[i] : juce::String::fromUTF8 ("—"), cell, centred);

        g.setColour (Palette::quietText);
        drawElidedText (g, plainFont (9.0f), juce::String::fromUTF8 ("↓"), slot.removeFromTop (12), centred);
        drawElidedText (g, plainFont (9.5f), places[i], slot, centred);
    }
}

void QvxGenreWindow::drawInfo (juce::Graphics& g) const
{
    g.setColour (Palette::well);
    g.fillRoundedRectangle (areas.info.toFloat(), 4.0f);
    g.setColour (Palette::warning);
    g.fillRect (areas.info.withWidth (3));

    const auto text = TRANS ("Where these numbers come from.") + " "
                      + fillPlaceholders (
                          TRANS ("NAME was measured on annotated tracks by other people. A genre of your own borrows "
                                 "those tables and replaces only the words: the section lengths and the order sections "
                                 "tend to run in are not yours and were never measured on your music."),
                          { { "NAME", chosenGenre()->name } });
    g.setColour (Palette::secondaryText);
    g.setFont (plainFont (11.5f));
    g.drawFittedText (text, areas.info.reduced (14, 9), juce::Justification::topLeft, 5, 1.0f);
}
