#pragma once

#include <JuceHeader.h>

/** Section names as chips, row below row. Picked ones carry their place in the order of picking. */
class QvxNameChips : public juce::Component
{
public:
    std::function<void (juce::String name)> onNameClicked;

    /** Without `canBePicked` a click does nothing. */
    void show (juce::StringArray newNames, juce::StringArray newPicked, bool canBePicked);

    /** The height at which all names are in sight. */
    int getPreferredHeight (int width) const;

    void paint (juce::Graphics& g) override;
    void mouseDown (const juce::MouseEvent& event) override;

private:
    /** Where each name stands, in rows of this width. */
    std::vector<juce::Rectangle<int>> chipBounds (int width) const;

    juce::StringArray names, picked;
    bool clickable = false;
};
