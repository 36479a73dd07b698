#pragma once

#include "Arrange/QvxFindingList.h"
#include "Kit/QvxChevronButton.h"

/** The findings strip at the bottom of the arrangement screen: how many findings there are and how many need attention,
    the list of them, and what the selected one means. It hides itself while there are none. */
class QvxFindingBar : public juce::Component, public juce::SettableTooltipClient
{
public:
    // Called with the index of a finding.
    std::function<void (int)> onFindingChosen;
    std::function<void (int)> onFindingPreview;
    std::function<void (int)> onFindingHideToggled;

    /** Called by the link to the first finding that needs attention. */
    std::function<void()> onAttentionClicked;
    std::function<void()> onShowNewestVersion;
    std::function<void (bool)> onCollapsedChanged; ///< by the user

    QvxFindingBar();
    ~QvxFindingBar() override;

    /** Shows other findings, the selected one or -1, how many need attention, and what the selected one means. */
    void setFindings (std::vector<QvxFindingList::Item> items, int selected, int needingAttention, juce::String hint);

    /** The button to the newest version; there is none without versions. */
    void setNewestButtonVisible (bool shouldBeVisible);

    void setCollapsed (bool shouldBeCollapsed);
    bool isCollapsed() const { return collapsed; }

    int preferredHeight() const;

    /** Looks up all texts again after a change of the interface language. */
    void refreshTexts();

    void paint (juce::Graphics& g) override;
    void resized() override;

private:
    class AttentionLink;

    void userSetsCollapsed (bool shouldBeCollapsed);
    void showFindings();
    juce::String titleText() const;

    juce::String hintText;
    int attentionCount = 0;
    bool collapsed = false;
    juce::Rectangle<int> titleArea, hintArea;

    QvxChevronButton chevron { "findings strip", QvxChevronButton::PanelSide::bottom };
    QvxButton newestButton { "Show newest version", QvxButton::Style::secondary };
    const std::unique_ptr<AttentionLink> attentionLink;
    QvxFindingList list;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxFindingBar)
};
