#pragma once

#include <JuceHeader.h>

/** An invisible area over a text that can be clicked and explains itself. With an action for a double-click there is none
    for a single one. */
class QvxHotArea : public juce::Component, public juce::SettableTooltipClient
{
public:
    std::function<void()> onClicked, onDoubleClicked, onRightClicked;

    explicit QvxHotArea (const juce::String& areaName);

    void mouseUp (const juce::MouseEvent& event) override;
    void mouseDoubleClick (const juce::MouseEvent& event) override;

private:
    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxHotArea)
};
