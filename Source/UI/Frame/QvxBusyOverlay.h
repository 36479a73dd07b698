#pragma once

#include <JuceHeader.h>

/** Covers the whole window while the program can't answer: it dims everything, takes every click and says what is being
    done. It starts hidden. */
class QvxBusyOverlay : public juce::Component
{
public:
    QvxBusyOverlay();

    /** Without a text it only dims. */
    void show (const juce::String& newText);
    void hide();

    void paint (juce::Graphics& g) override;

private:
    juce::Rectangle<int> textBox() const;

    juce::String text;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxBusyOverlay)
};
