#include "Editors/OwnershipIcons.h"
#include "Editors/QvxTemplateWindow.h"
#include "Editors/TemplateTexts.h"
#include "Kit/Lettering.h"
#include "Kit/Palette.h"

static constexpr int headerHeight = 56;
static constexpr int buttonRowHeight = 60;
static constexpr int buttonHeight = 32;
static constexpr int buttonGap = 8;
static constexpr int margin = 20;
static constexpr int narrowestList = 160;

static juce::Font titleFont() { return boldFont (18.0f); }

//==============================================================================
juce::Rectangle<int> QvxTemplateWindow::panelBounds() const
{
    return getLocalBounds().withSizeKeepingCentre (juce::jlimit (0, 980, getWidth() - 40),
                                                   juce::jlimit (0, 620, getHeight() - 40));
}

juce::Rectangle<int> QvxTemplateWindow::detailArea() const
{
    return panelBounds().withTrimmedLeft (listWidth).withTrimmedTop (headerHeight).withTrimmedBottom (buttonRowHeight);
}

QvxTemplateWindow::DetailRows QvxTemplateWindow::detailRows() const
{
    auto area = detailArea().reduced (margin, 16);
    const auto takeRow = [&] (int height, int gapBelow)
    {
        const auto row = area.removeFromTop (height);
        area.removeFromTop (gapBelow);
        return row;
    };

    DetailRows rows;
    rows.title = takeRow (24, 4);
    rows.subtitle = takeRow (16, 2);
    rows.measurements = takeRow (14, 6);
    rows.note = takeRow (14, 12);
    rows.strip = takeRow (148, 12);
    rows.tableHeader = takeRow (16, 0);
    rows.table = area;
    return rows;
}

//==============================================================================
int QvxTemplateWindow::clampListWidth (int width) const
{
    constexpr int narrowestDetail = 360;
    const auto widest = juce::jmax (narrowestList, panelBounds().getWidth() - narrowestDetail);
    return juce::jlimit (narrowestList, widest, width);
}

void QvxTemplateWindow::applyListWidth (int wantedWidth)
{
    wantedListWidth = juce::jmax (narrowestList, wantedWidth);
    resized();
}

void QvxTemplateWindow::resized()
{
    listWidth = divider.currentSize = clampListWidth (wantedListWidth);
    updateControls();
    repaint();
}

void QvxTemplateWindow::updateControls()
{
    const auto* entry = selectedEntry();
    const auto isOwn = entry != nullptr && ! entry->builtIn;
    applyButton.setEnabled (entry != nullptr);
    duplicateButton.setEnabled (entry != nullptr);
    renameButton.setEnabled (isOwn);
    deleteButton.setEnabled (isOwn);
    undoButton.setEnabled (edits.canUndo());

    layoutButtons();
    layoutDetail();
}

void QvxTemplateWindow::layoutButtons()
{
    const auto panel = panelBounds();
    auto row = panel.withTrimmedLeft (260)
                   .withTrimmedRight (margin)
                   .withTop (panel.getBottom() - buttonRowHeight + 14)
                   .withHeight (buttonHeight);
    const auto place = [&] (QvxButton& button, int gap)
    {
        button.setBounds (row.removeFromRight (button.getIdealWidth()));
        row.removeFromRight (gap);
    };
    place (closeButton, 20);
    for (auto* button : { &applyButton, &undoButton, &duplicateButton, &renameButton, &deleteButton })
        place (*button, buttonGap);

    const auto header = panel.withHeight (headerHeight);
    genreEditorButton.setBounds (header.withTrimmedRight (margin)
                                     .removeFromRight (genreEditorButton.getIdealWidth())
                                     .withSizeKeepingCentre (genreEditorButton.getIdealWidth(), buttonHeight));

    // A wide list ends above the buttons, which would else lie on its last rows.
    auto listArea = panel.withWidth (listWidth).withTrimmedTop (headerHeight);
    if (listArea.getRight() > row.getRight())
        listArea.removeFromBottom (buttonRowHeight);
    list.setBounds (listArea);
    divider.setBounds (listArea.withX (listArea.getRight() - 3).withWidth (9));
}

void QvxTemplateWindow::layoutDetail()
{
    const auto rows = detailRows();
    const auto hasTemplate = selectedEntry() != nullptr;

    strip.setBounds (rows.strip);
    strip.setVisible (hasTemplate);
    numbersButton.setBounds (rows.tableHeader.withLeft (rows.tableHeader.getRight() - numbersButton.getIdealWidth())
                                 .withSizeKeepingCentre (numbersButton.getIdealWidth(), buttonHeight));

    table.setBounds (rows.tableHeader.getUnion (rows.table));
    if (numbersButton.getX() < table.getX() + QvxSectionTable::width)
        table.setBounds (table.getBounds().withTop (numbersButton.getBottom()));
    table.setVisible (hasTemplate && numbersShown);

    layoutTitle (rows.title);
}

/** The name, the grip right behind it, and the genre at the right end. */
void QvxTemplateWindow::layoutTitle (juce::Rectangle<int> row)
{
    constexpr int controlHeight = 24;
    titleArea = row;
    if (genreDropdown.isVisible())
    {
        const auto width = juce::jmin (row.getWidth(), juce::jmax (110, genreDropdown.getIdealWidth()));
        genreDropdown.setBounds (titleArea.removeFromRight (width).withHeight (controlHeight));
        titleArea.removeFromRight (20);
    }

    const auto* entry = selectedEntry();
    const auto gripWidth = midiGrip.getIdealWidth();
    midiGrip.setVisible (entry != nullptr && gripWidth <= row.getWidth());
    if (! midiGrip.isVisible())
        return;

    constexpr int gap = 10;
    const auto room = juce::jmax (0, titleArea.getWidth() - gripWidth);
    const auto left = titleArea.getX() + juce::jmin (room, textWidth (titleFont(), entry->name) + gap);
    midiGrip.setBounds (left, row.getY(), gripWidth, controlHeight);
    titleArea = titleArea.withRight (juce::jmax (titleArea.getX(), left - gap));
}

//==============================================================================
void QvxTemplateWindow::paint (juce::Graphics& g)
{
    paintPanel (g, Palette::line);

    const auto header = panelBounds().removeFromTop (headerHeight);
    g.setColour (Palette::text);
    drawElidedText (g,
                    boldFont (16.0f),
                    TRANS ("Template Editor"),
                    header.withTrimmedLeft (margin).withRight (genreEditorButton.getX() - 20));
    g.setColour (Palette::line);
    g.fillRect (header.withTop (header.getBottom() - 1));

    drawDetail (g);
}

void QvxTemplateWindow::drawDetail (juce::Graphics& g) const
{
    const auto* entry = selectedEntry();
    if (entry == nullptr)
    {
        g.setColour (Palette::quietText);
        drawElidedText (g,
                        plainFont (13.0f),
                        TRANS ("No template selected"),
                        detailArea().reduced (margin, 16),
                        juce::Justification::centred);
        return;
    }

    const auto rows = detailRows();
    constexpr auto topLeft = juce::Justification::topLeft;
    g.setColour (Palette::text);
    drawElidedText (g, titleFont(), entry->name, titleArea, topLeft);
    g.setColour (Palette::quietText);
    drawElidedText (g, plainFont (12.0f), templateSubtitle (*entry), rows.subtitle, topLeft);
    g.setColour (entry->energyMeasured ? Palette::accent : Palette::quietText);
    drawElidedText (g, plainFont (11.0f), templateMeasurements (*entry), rows.measurements, topLeft);
    drawNote (g, rows.note);
}

void QvxTemplateWindow::drawNote (juce::Graphics& g, juce::Rectangle<int> row) const
{
    const auto isEditing = edits.isEditing();
    drawOwnershipIcon (g, ! isEditing, row.removeFromLeft (14), Palette::softText);
    row.removeFromLeft (6);

    g.setColour (isEditing ? Palette::accent : Palette::softText);
    drawElidedText (g,
                    plainFont (11.0f),
                    isEditing ? TRANS ("Editing. Double-click a block to split it, double-click a boundary to merge.")
                              : TRANS ("Built in, so it stays as measured. Duplicate gives you a copy you can change."),
                    row);
}
