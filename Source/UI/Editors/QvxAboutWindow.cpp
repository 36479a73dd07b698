#include "Editors/QvxAboutWindow.h"

#include "Basics/SystemOpener.h"
#include "Kit/Callbacks.h"
#include "Kit/Lettering.h"
#include "Kit/Palette.h"
#include "Kit/Paragraphs.h"

static constexpr int margin = 24;
static constexpr int rowHeight = 24; ///< of links and buttons
static constexpr int logoSize = 48;
static constexpr int infoHeight = 13, infoGap = 7;
static constexpr int creditHeight = 11, creditGap = 4;

// The lines that divide the panel, with the room above and below them.
static constexpr int roomAboveLine = 16, roomBelowLine = 17;

static juce::Font textFont() { return plainFont (13.0f); }
static juce::Font taglineFont() { return plainFont (12.0f); }

//==============================================================================
QvxAboutWindow::QvxAboutWindow()
    : FadingPanel (Look::page)
{
    for (auto* link : { &websiteLink, &manualLink, &changelogLink })
    {
        link->setFont (textFont(), false, juce::Justification::centredLeft);
        link->setColour (juce::HyperlinkButton::textColourId, Palette::accent);
        addAndMakeVisible (link);
    }

    for (auto* button : { &updateButton, &closeButton })
    {
        button->setCompact (true);
        addAndMakeVisible (button);
    }

    updateButton.onClick = [this] { updateClicked(); };
    closeButton.onClick = [this] { closeAndNotify(); };
    refreshTexts();
}

void QvxAboutWindow::refreshTexts()
{
    manualLink.setButtonText (TRANS ("Manual (PDF)"));
    changelogLink.setButtonText (TRANS ("Changelog"));
    closeButton.setButtonText (TRANS ("OK"));
    websiteLink.setTooltip (TRANS ("Open the Quorvex product website"));
    manualLink.setTooltip (TRANS ("Open the bundled Quorvex manual"));
    changelogLink.setTooltip (TRANS ("Open the bundled Quorvex changelog"));
    closeButton.setTooltip (TRANS ("Close this panel and go back to the arrangement"));

    const auto canDownload = availableUpdate.isNotEmpty();
    updateButton.setButtonText (canDownload ? TRANS ("Download") : TRANS ("Check for updates"));
    updateButton.setTooltip (canDownload ? TRANS ("Download the available update")
                                         : TRANS ("Check Quorvex for new versions"));
    resized();
    repaint();
}

//==============================================================================
void QvxAboutWindow::setContent (const juce::String& newProductName,
                                 const juce::String& newTagline,
                                 std::vector<InfoRow> newInfoRows,
                                 juce::StringArray newCreditLines)
{
    productName = newProductName;
    tagline = newTagline;
    infoRows = std::move (newInfoRows);
    creditLines = std::move (newCreditLines);
    resized();
    repaint();
}

void QvxAboutWindow::setLogo (const juce::Image& newLogo)
{
    logo = newLogo;
    repaint();
}

void QvxAboutWindow::setLinks (const juce::String& websiteAddress,
                               std::function<void()> showManual,
                               std::function<void()> showChangelog,
                               std::function<void (ResultCallback)> checkForUpdate)
{
    websiteLink.setButtonText (websiteAddress.fromFirstOccurrenceOf ("://", false, false));
    websiteLink.onClick = [websiteAddress] { openWithSystem (websiteAddress); };
    manualLink.onClick = std::move (showManual);
    changelogLink.onClick = std::move (showChangelog);
    updateCheck = std::move (checkForUpdate);

    updateNote.clear();
    availableUpdate.clear();
    refreshTexts();
}

void QvxAboutWindow::setUpdateNote (const juce::String& newNote)
{
    updateNote = newNote;
    resized();
    repaint();
}

void QvxAboutWindow::setAvailableUpdate (const juce::String& downloadAddress)
{
    availableUpdate = downloadAddress;
    refreshTexts();
}

void QvxAboutWindow::updateClicked()
{
    if (availableUpdate.isNotEmpty())
    {
        if (onDownload != nullptr)
            callSafely (onDownload, availableUpdate);
        else
            openWithSystem (availableUpdate);
        return;
    }

    if (updateCheck == nullptr)
        return;

    setUpdateNote (TRANS ("Checking for updates..."));
    updateButton.setEnabled (false);
    callSafely (updateCheck,
                [panel = SafePointer (this)] (const juce::String& result)
                {
                    if (panel == nullptr)
                        return;
                    panel->setUpdateNote (result);
                    panel->updateButton.setEnabled (true);
                });
}

//==============================================================================
int QvxAboutWindow::textBlockHeight (int width) const
{
    const auto rows = static_cast<int> (infoRows.size());
    return logoSize + 6 + measureParagraphs (taglineFont(), tagline, width) + roomAboveLine + roomBelowLine
           + rows * infoHeight + juce::jmax (0, rows - 1) * infoGap;
}

int QvxAboutWindow::creditsHeight() const
{
    if (creditLines.isEmpty())
        return 0;
    return roomAboveLine + roomBelowLine + creditLines.size() * (creditHeight + creditGap) - creditGap;
}

int QvxAboutWindow::preferredPanelHeight (int panelWidth) const
{
    const auto width = juce::jmax (0, panelWidth - 2 * margin);
    return textBlockHeight (width) + creditsHeight() + 182;
}

void QvxAboutWindow::resized()
{
    const auto share = [] (int available) { return static_cast<int> (0.92 * available); };
    const auto width = juce::jmin (460, share (getWidth()));
    panel =
        getLocalBounds().withSizeKeepingCentre (width, juce::jmin (share (getHeight()), preferredPanelHeight (width)));

    auto area = panel.reduced (margin);
    auto closeRow = area.removeFromBottom (rowHeight);
    closeButton.setBounds (closeRow.removeFromRight (closeButton.getIdealWidth()));

    area.removeFromTop (textBlockHeight (area.getWidth()) + 44);
    auto links =
        area.removeFromTop (rowHeight).translated (-1, 0); // A link draws its text one pixel inside its bounds.
    for (auto* link : { &websiteLink, &manualLink, &changelogLink })
    {
        link->setBounds (links.removeFromLeft (textWidth (textFont(), link->getButtonText()) + 2));
        links.removeFromLeft (16);
    }

    area.removeFromTop (6);
    constexpr int updateButtonWidth = 150, gap = 10;
    auto updateRow = area.removeFromTop (rowHeight);
    const auto roomForNote = juce::jmax (0, updateRow.getWidth() - updateButtonWidth - gap);
    noteArea = updateRow.removeFromLeft (juce::jmin (roomForNote, textWidth (textFont(), updateNote)));
    updateRow.removeFromLeft (updateNote.isEmpty() ? 0 : gap);
    updateButton.setBounds (updateRow.withWidth (updateButtonWidth));

    creditsArea = area.removeFromTop (creditsHeight());
}

//==============================================================================
/** Takes the room of a dividing line from the top of an area and draws it there. */
static void paintDivider (juce::Graphics& g, juce::Rectangle<int>& area)
{
    area.removeFromTop (roomAboveLine);
    g.setColour (Palette::line);
    g.fillRect (area.removeFromTop (roomBelowLine).removeFromTop (1));
}

void QvxAboutWindow::paint (juce::Graphics& g)
{
    paintPanel (g, Palette::strongLine);

    auto area = panel.reduced (margin);
    paintTitle (g, area.removeFromTop (logoSize));
    area.removeFromTop (6);
    g.setColour (Palette::secondaryText);
    drawParagraphs (g,
                    taglineFont(),
                    tagline,
                    area.removeFromTop (measureParagraphs (taglineFont(), tagline, area.getWidth())));
    paintDivider (g, area);
    paintInfoRows (g, area);

    g.setColour (Palette::secondaryText);
    drawElidedText (g, textFont(), updateNote, noteArea);
    if (! creditLines.isEmpty())
        paintCredits (g);
}

void QvxAboutWindow::paintTitle (juce::Graphics& g, juce::Rectangle<int> row) const
{
    if (productName.isEmpty())
        return;

    if (logo.isValid())
    {
        g.drawImage (logo, row.removeFromLeft (logoSize).toFloat(), juce::RectanglePlacement::centred);
        row.removeFromLeft (12);
    }

    const auto font = boldFont (17.0f);
    const juce::String firstPart = "Quor", secondPart = "vex";
    g.setColour (Palette::text);
    drawElidedText (g, font, firstPart, row.removeFromLeft (textWidth (font, firstPart)));
    g.setColour (Palette::accent);
    drawElidedText (g, font, secondPart, row);
}

void QvxAboutWindow::paintInfoRows (juce::Graphics& g, juce::Rectangle<int> area) const
{
    for (auto& [label, value] : infoRows)
    {
        auto row = area.removeFromTop (infoHeight);
        g.setColour (Palette::secondaryText);
        drawElidedText (g, textFont(), label, row.removeFromLeft (78));
        g.setColour (Palette::text);
        drawElidedText (g, textFont(), value, row);
        area.removeFromTop (infoGap);
    }
}

void QvxAboutWindow::paintCredits (juce::Graphics& g) const
{
    auto area = creditsArea;
    paintDivider (g, area);
    g.setColour (Palette::quietText);
    for (auto& line : creditLines)
    {
        drawElidedText (g, plainFont (static_cast<float> (creditHeight)), line, area.removeFromTop (creditHeight));
        area.removeFromTop (creditGap);
    }
}
