#pragma once

#include <JuceHeader.h>

/** A box in the help with file names from which the role of every track can be told. */
class QvxNameExample : public juce::Component
{
public:
    /** The height that the names need: two columns, or one where there is little room. */
    static int heightForWidth (int width);

    void paint (juce::Graphics& g) override;
};
