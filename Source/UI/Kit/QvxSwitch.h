#pragma once

#include "Kit/QvxAnimatedValue.h"

#include "Kit/FocusableButton.h"

/** An on/off switch with a sliding knob. It can also show that what it controls is partly on. */
class QvxSwitch : public FocusableButton
{
public:
    explicit QvxSwitch (const juce::String& switchName);

    void setOn (bool shouldBeOn, bool animate);

    /** Puts the knob in the middle, until the next click or `setOn`. */
    void setMixed (bool shouldBeMixed);
    bool isMixed() const { return mixed; }

private:
    void clicked() override;
    void buttonStateChanged() override;
    void paintButton (juce::Graphics& g, bool highlighted, bool down) override;

    float restingPlace() const;
    void moveKnob (float place, bool animate);
    void slide();

    QvxAnimatedValue knob; ///< 0 off, 1 on
    bool mixed = false;
    juce::TimedCallback timer { [this] { slide(); } };

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxSwitch)
};
