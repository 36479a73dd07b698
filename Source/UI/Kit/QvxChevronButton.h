#pragma once

#include <JuceHeader.h>

/** The button that collapses and expands a panel. Its picture is a small window with that panel in it. */
class QvxChevronButton : public juce::Button
{
public:
    enum class PanelSide
    {
        left,
        right,
        top,
        bottom
    };

    QvxChevronButton (const juce::String& buttonName, PanelSide side);

    /** Shows whether the panel is collapsed; the owner tells so, a click alone changes nothing. */
    void setCollapsed (bool isCollapsed);

private:
    void paintButton (juce::Graphics& g, bool highlighted, bool down) override;

    const PanelSide panelSide;
    bool collapsed = false;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxChevronButton)
};
