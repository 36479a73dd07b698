#pragma once

#include "Kit/QvxSwitch.h"

/** The texts of a panel of controls: headings, captions above fields, and words beside switches. The panel builds them up
    while it lays out its controls, which are placed along with their texts, and draws them in its own `paint`. */
class ControlTexts
{
public:
    static constexpr int captionHeight = 10;
    static constexpr int captionGap = 5; ///< between a caption and its control

    static juce::Font captionFont();
    static juce::Font switchFont();

    /** The width that a switch takes with its text. */
    static int switchWidth (const juce::String& text);

    void addHeading (const juce::String& text, juce::Rectangle<int> area);

    /** Puts a control into the area, under its caption. */
    void addField (const juce::String& caption, juce::Component& control, juce::Rectangle<int> area, int indent = 0);

    /** Puts a switch at the left of the area and its text beside it. A switch with details that open below it also says
        whether they are open. */
    void addSwitch (const juce::String& text,
                    QvxSwitch& control,
                    juce::Rectangle<int> area,
                    std::optional<bool> open = {});

    void draw (juce::Graphics& g) const;

    /** The tooltip of the control that the text under a point belongs to; empty where there is none. */
    juce::String tooltipAt (juce::Point<int> position) const;

    /** The switch with details whose text is under a point; null where there is none. */
    QvxSwitch* findOpenable (juce::Point<int> position) const;

private:
    struct Caption
    {
        juce::Rectangle<int> area;
        juce::String text;
        juce::Component* control; ///< null for a heading
    };

    struct SwitchText
    {
        juce::Rectangle<int> area;
        juce::String text;
        QvxSwitch* control;
        std::optional<bool> open;
    };

    std::vector<Caption> captions;
    std::vector<SwitchText> switches;
};
