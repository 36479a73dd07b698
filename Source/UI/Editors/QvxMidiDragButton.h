#pragma once

#include <JuceHeader.h>

/** The grip in the template editor that drags the structure of the selected template into another program as a MIDI
    file. It is pale while there is no file. */
class QvxMidiDragButton : public juce::Component, public juce::SettableTooltipClient
{
public:
    QvxMidiDragButton();

    void setFile (const juce::File& newFile);

    /** The width that the icon and the label need. */
    int getIdealWidth() const;

    void paint (juce::Graphics& g) override;
    void mouseDown (const juce::MouseEvent& event) override;
    void mouseDrag (const juce::MouseEvent& event) override;

private:
    void updateTooltip();

    juce::File file;
    bool dragStarted = false; ///< since the mouse button went down

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxMidiDragButton)
};
