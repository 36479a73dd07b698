#pragma once

#include <JuceHeader.h>

/** One row of the settings. All texts but the key are in the language of the interface. */
struct QvxSettingsRowSpec
{
    enum Kind
    {
        Text, ///< no control
        Slider, ///< with `valueText` beside it
        Dropdown, ///< over `choices`
        LabelledButton, ///< `buttonText` with `valueText` before it
        Button, ///< `buttonText`
        Toggle, ///< a switch
        Choices ///< one button for each of `choices`, on a line of their own
    };

    juce::String key; ///< the English title, by which the window knows the row in every language
    juce::String title;
    juce::String description;
    Kind kind = Text;
    juce::StringArray choices;
    juce::String buttonText;
    juce::String valueText;
    float sliderPosition = 0.0f; ///< 0 to 1
    bool switchOn = false;
    int selectedIndex = 0; ///< among `choices`
    juce::String badgeText; ///< a short note above the title
    bool badgeShown = false; ///< makes the row stand out and shows its badge
};

/** Rows under a heading. A group without rows isn't shown. */
struct QvxSettingsGroupSpec
{
    juce::String title;
    std::vector<QvxSettingsRowSpec> rows;
};

struct QvxSettingsPageSpec
{
    juce::String title;
    juce::String description;
    std::vector<QvxSettingsGroupSpec> groups;
};
