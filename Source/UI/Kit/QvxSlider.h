#pragma once

#include <JuceHeader.h>

/** A horizontal level slider. */
class QvxSlider : public juce::Slider
{
public:
    enum class Thumb
    {
        tall,
        round
    };

    explicit QvxSlider (Thumb thumbStyle);

    void paint (juce::Graphics& g) override;

private:
    const Thumb thumb;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxSlider)
};
