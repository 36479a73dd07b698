#pragma once

#include "Editors/SettingsPages.h"
#include "Kit/QvxButton.h"
#include "Kit/QvxDropdown.h"
#include "Kit/QvxSlider.h"
#include "Kit/QvxSwitch.h"

/** One row of the settings: a title, an explanation and the control that the last of the control setters gave it. */
class QvxSettingsRow : public juce::Component
{
public:
    /** Called when the user has used the control. */
    std::function<void()> onChange;

    QvxSettingsRow() = default;

    void setTexts (const juce::String& newTitle, const juce::String& newDescription);

    /** A highlighted row stands out as a card and shows its badge above the title. */
    void setBadge (bool shouldBeHighlighted, const juce::String& newBadge);

    // The control.
    void setSlider (float position, const juce::String& newValueText);
    void setDropdown (const juce::StringArray& choices, int selected);
    void setLabelledButton (const juce::String& buttonText, const juce::String& newAccentText);
    void setButton (const juce::String& buttonText);
    void setToggle (bool isOn);
    void setChoices (const juce::StringArray& choices, int selected);

    void setButtonText (const juce::String& newText);
    void setValueText (const juce::String& newText); ///< of a slider; other rows have none
    juce::String getValueText() const { return valueText; }

    // What the control shows; a row without such a control answers -1, false or 0.
    int getSelectedIndex() const;
    bool getToggleState() const;
    float getSliderValue() const;

    /** The height that the row needs at its present width. */
    int getPreferredHeight() const;

    void paint (juce::Graphics& g) override;
    void resized() override;

private:
    using Kind = QvxSettingsRowSpec::Kind;

    template <typename Control, typename... Arguments>
    Control& replaceControl (Kind newKind, Arguments&&... arguments);
    void updateTooltips();
    void chooseButton (int index);

    int getControlWidth() const;
    int getTextWidth() const;
    juce::Rectangle<int> innerArea() const;
    void layoutChoices (juce::Rectangle<int> line);
    void paintBackground (juce::Graphics& g) const;
    void paintTexts (juce::Graphics& g) const;
    void paintValueText (juce::Graphics& g) const;
    void paintAccentText (juce::Graphics& g) const;

    juce::String title, description;
    juce::String badge;
    bool highlighted = false;

    Kind kind = Kind::Text;
    juce::String valueText; ///< right of a slider
    juce::String accentText; ///< left of a labelled button
    std::unique_ptr<juce::Component> control;
    std::vector<std::unique_ptr<QvxButton>> choiceButtons;
    int selectedChoice = -1;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxSettingsRow)
};
