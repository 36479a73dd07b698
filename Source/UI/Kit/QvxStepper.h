#pragma once

#include "Kit/QvxIconButton.h"

/** A text between two arrow buttons. What the text says and where the steps lead is up to its owner. */
class QvxStepper : public juce::Component
{
public:
    std::function<void()> onLess;
    std::function<void()> onMore;

    QvxStepper();

    void setText (const juce::String& newText);
    void setButtonsEnabled (bool lessEnabled, bool moreEnabled);

    void paint (juce::Graphics& g) override;
    void resized() override;

private:
    juce::String text;
    QvxIconButton lessButton;
    QvxIconButton moreButton;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxStepper)
};
