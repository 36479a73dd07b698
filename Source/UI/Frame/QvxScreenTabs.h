#pragma once

#include <JuceHeader.h>

/** The tabs in the header bar that switch between the screens. The selected tab takes the colour of the screen below it, so
    that the two look like one sheet. */
class QvxScreenTabs : public juce::Component, public juce::SettableTooltipClient
{
public:
    enum class Icon
    {
        import,
        arrangement
    };

    struct Entry
    {
        juce::String label;
        Icon icon;
    };

    /** Called with the index of the tab that was chosen. */
    std::function<void (int)> onTabChosen;

    explicit QvxScreenTabs (const std::vector<Entry>& entries);
    ~QvxScreenTabs() override;

    /** A negative index selects no tab, one beyond the end the last. */
    void setCurrentTab (int index, bool notify);

    void setTabEnabled (int index, bool shouldBeEnabled);
    bool isTabEnabled (int index) const;

    void setActiveColour (juce::Colour newColour);

    /** Renames the tabs; returns false and changes nothing for any other number of names. */
    bool setTabNames (const juce::StringArray& newNames);

    juce::Rectangle<int> getTabBounds (int index) const;
    int getPreferredWidth() const;

    /** Every tab shows the tooltip, until it gets one of its own. */
    void setTooltip (const juce::String& newTooltip) override;
    void setTabTooltip (int index, const juce::String& newTooltip);

    void resized() override;

private:
    class Tab;

    Tab* getTab (int index) const;

    std::vector<std::unique_ptr<Tab>> tabButtons;
    juce::Colour activeColour;
    int currentIndex = -1;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxScreenTabs)
};
