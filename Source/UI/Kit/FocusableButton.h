#pragma once

#include <JuceHeader.h>

/** What all buttons of the program are made of: a button that the Tab key has reached wears a ring. After a click there is
    none, because the mouse already shows where the user is. */
class FocusableButton : public juce::Button
{
public:
    static constexpr float roundEnds = 1000.0f;

    /** The ring's corners follow those of the button. */
    explicit FocusableButton (const juce::String& buttonName, float corner = 6.0f)
        : Button (buttonName),
          ringCorner (corner)
    {
    }

    void focusGained (FocusChangeType cause) override;
    void paintOverChildren (juce::Graphics& g) override;

private:
    const float ringCorner;
    bool reachedByTabKey = false;
};
