#pragma once

#include "Kit/FocusableButton.h"

/** A small latching button for a letter or a play mark: mute, solo, listen. */
class QvxMiniToggle : public FocusableButton
{
public:
    enum class Kind
    {
        play,
        label
    };

    /** Called before `onClick`, with the keys that were held during the click. */
    std::function<void (juce::ModifierKeys)> onClickWithKeys;

    QvxMiniToggle (const juce::String& toggleName, Kind toggleKind, const juce::String& label);

private:
    void clicked (const juce::ModifierKeys& keys) override;
    void paintButton (juce::Graphics& g, bool highlighted, bool down) override;

    const Kind kind;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxMiniToggle)
};
