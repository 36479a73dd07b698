#pragma once

#include "Kit/Callbacks.h"

#include <JuceHeader.h>

/** An invisible area over a text that takes double-clicks and explains itself. */
class QvxHotArea : public juce::Component, public juce::SettableTooltipClient
{
public:
    std::function<void()> onDoubleClicked;

    explicit QvxHotArea (const juce::String& areaName)
        : Component (areaName)
    {
    }

    void mouseDoubleClick (const juce::MouseEvent& event) override
    {
        if (! event.mods.isRightButtonDown())
            callSafely (onDoubleClicked);
    }

private:
    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxHotArea)
};
