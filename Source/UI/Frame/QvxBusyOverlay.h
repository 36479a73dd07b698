#pragma once

#include "Kit/QvxButton.h"

/** Covers the whole window while the program can't answer: it dims everything, takes every click and says what is being
    done. It starts hidden. */
class QvxBusyOverlay : public juce::Component
{
public:
    std::function<void()> onCancel; ///< called when the user has had enough of waiting

    QvxBusyOverlay();

    /** Without a text it only dims. What can be cancelled gets a button for it, and the Escape key. */
    void show (const juce::String& newText, bool canBeCancelled = false);
    void hide();

    void paint (juce::Graphics& g) override;
    void resized() override;
    bool keyPressed (const juce::KeyPress& key) override;

private:
    juce::Rectangle<int> textBox() const;
    void cancel();

    juce::String text;
    bool isCancellable = false;
    QvxButton cancelButton;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxBusyOverlay)
};
