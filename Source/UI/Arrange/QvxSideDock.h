#pragma once

#include "Arrange/QvxSideControls.h"
#include "Kit/QvxChevronButton.h"
#include "Kit/ScrollArea.h"

/** The panel at the right of the arrangement with the choices for building versions. It collapses to a narrow strip, which a
    click opens again. */
class QvxSideDock : public juce::Component, public juce::SettableTooltipClient
{
public:
    /** Called when the user has collapsed or expanded the panel. */
    std::function<void (bool)> onCollapsedChanged;

    QvxSideControls controls;

    QvxSideDock();

    void setCollapsed (bool shouldBeCollapsed);

    /** Scrolls the controls as if the wheel had turned over them; returns false when they don't scroll. */
    bool scrollControls (const juce::MouseEvent& event, const juce::MouseWheelDetails& wheel);

    /** Looks up all texts again after a change of the interface language. */
    void refreshTexts();

    void paint (juce::Graphics& g) override;
    void resized() override;
    void mouseDown (const juce::MouseEvent& event) override;

private:
    void userSetsCollapsed (bool shouldBeCollapsed);
    void updateChevronTooltip();
    juce::Rectangle<int> contentArea() const;
    void fitControls();

    bool collapsed = false;
    ScrollArea scroller;
    QvxChevronButton chevron { "side panel", QvxChevronButton::PanelSide::right };

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxSideDock)
};
