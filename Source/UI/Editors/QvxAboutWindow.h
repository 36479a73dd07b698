#pragma once

#include "Kit/FadingPanel.h"
#include "Kit/QvxButton.h"

/** Tells what the program is, who made it and what it is built with, leads to its documents and checks for updates. */
class QvxAboutWindow : public FadingPanel
{
public:
    struct InfoRow
    {
        juce::String label;
        juce::String value;
    };

    using ResultCallback = std::function<void (const juce::String& result)>;

    /** Called with the address of the available update; without it the address opens in the browser. */
    std::function<void (const juce::String& address)> onDownload;

    QvxAboutWindow();

    void setContent (const juce::String& newProductName,
                     const juce::String& newTagline,
                     std::vector<InfoRow> newInfoRows,
                     juce::StringArray newCreditLines);

    /** The picture beside the name; an empty one shows none. */
    void setLogo (const juce::Image& newLogo);

    /** Sets what the links and the update button do, and forgets an update that was found before. The check is given a
        function to call with the text of its result, at any later time. */
    void setLinks (const juce::String& websiteAddress,
                   std::function<void()> showManual,
                   std::function<void()> showChangelog,
                   std::function<void (ResultCallback)> checkForUpdate);

    /** The text beside the update button. */
    void setUpdateNote (const juce::String& newNote);

    /** Turns the update button into a download button; an empty address turns it back. */
    void setAvailableUpdate (const juce::String& downloadAddress);

    /** Looks up all texts again after a change of the interface language. */
    void refreshTexts();

    void paint (juce::Graphics& g) override;
    void resized() override;

private:
    juce::Rectangle<int> panelBounds() const override { return panel; }
    void updateClicked();

    int textBlockHeight (int width) const;
    int creditsHeight() const;
    int preferredPanelHeight (int panelWidth) const;
    void paintTitle (juce::Graphics& g, juce::Rectangle<int> row) const;
    void paintInfoRows (juce::Graphics& g, juce::Rectangle<int> area) const;
    void paintCredits (juce::Graphics& g) const;

    juce::String productName, tagline;
    juce::Image logo;
    std::vector<InfoRow> infoRows;
    juce::StringArray creditLines;
    juce::String updateNote;
    juce::String availableUpdate; ///< its download address; empty while there is none
    std::function<void (ResultCallback)> updateCheck;

    juce::HyperlinkButton websiteLink, manualLink, changelogLink;
    QvxButton updateButton { {}, QvxButton::Style::secondary };
    QvxButton closeButton { {}, QvxButton::Style::primary };

    juce::Rectangle<int> panel, noteArea, creditsArea;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxAboutWindow)
};
