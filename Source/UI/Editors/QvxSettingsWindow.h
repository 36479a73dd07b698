#pragma once

#include "Editors/SettingsPages.h"
#include "Kit/FadingPanel.h"
#include "Kit/QvxButton.h"
#include "Kit/ScrollArea.h"

/** The settings, page by page. The panel keeps no setting of its own: it shows the pages that it is given and reports
    every control that the user has used. */
class QvxSettingsWindow : public FadingPanel
{
public:
    std::function<void()> onResetToDefaults;

    /** Called when the user has used the control of a row; `getRowSpec` tells what it shows now. Don't answer with
        `setPages`, which deletes the control: do that in a later message. */
    std::function<void (int page, int group, int row)> onRowAction;

    QvxSettingsWindow();
    ~QvxSettingsWindow() override;

    /** Replaces all pages; the tools have a heading of their own below the settings. */
    void setPages (std::vector<QvxSettingsPageSpec> settingsPages, std::vector<QvxSettingsPageSpec> toolsPages);

    /** An index beyond either end shows the page at that end. */
    void showPage (int index);
    int getCurrentPage() const { return currentPage; }

    /** A row with what its control shows now; an empty one when there is no such row. */
    QvxSettingsRowSpec getRowSpec (int page, int group, int row) const;

    // Changes to a row on the page in sight; others stay as they are.
    void setRowButtonText (int page, int group, int row, const juce::String& text);
    void setRowValueText (int page, int group, int row, const juce::String& text);

    /** A text at the foot of the panel. */
    void setStatusText (const juce::String& newText);

    /** Looks up the panel's own texts again after a change of the interface language. */
    void refreshTexts();

    void paint (juce::Graphics& g) override;
    void resized() override;

private:
    class NavButton;
    class PageBody;

    juce::Rectangle<int> panelBounds() const override { return card; }
    void rebuildNavButtons();
    void rebuildBody();
    void storeShownValues();
    void layoutNavigation();
    void layoutFooter();

    std::vector<QvxSettingsPageSpec> pages; ///< settings first, then tools
    int settingsCount = 0;
    int currentPage = 0;
    juce::String statusText;

    std::vector<std::unique_ptr<NavButton>> navButtons; ///< one for each page
    std::unique_ptr<PageBody> body;
    ScrollArea viewport;
    QvxButton resetButton { {}, QvxButton::Style::secondary };
    QvxButton closeButton { {}, QvxButton::Style::primary };

    juce::Rectangle<int> card, navigation, footer;
    juce::Rectangle<int> settingsHeading, toolsHeading, statusArea;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxSettingsWindow)
};
