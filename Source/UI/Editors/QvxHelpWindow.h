#pragma once

#include "Kit/FadingPanel.h"
#include "Kit/QvxButton.h"

/** The help on the import assistant: one long text that opens at the page of a step. */
class QvxHelpWindow : public FadingPanel
{
public:
    QvxHelpWindow();
    ~QvxHelpWindow() override;

    /** Scrolls to the page that explains a step of the assistant. */
    void showPage (int assistantStep);

    /** The page at the top of what is in sight. */
    int currentPage() const;

    /** Looks up all texts again after a change of the interface language. */
    void refreshTexts();

    void paint (juce::Graphics& g) override;
    bool keyPressed (const juce::KeyPress& key) override;
    void resized() override;

private:
    class Body;

    juce::Rectangle<int> panelBounds() const override;

    std::unique_ptr<Body> body;
    juce::Viewport viewport;
    QvxButton closeButton { {}, QvxButton::Style::primary };

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxHelpWindow)
};
