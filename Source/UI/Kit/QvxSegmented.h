#pragma once

#include <JuceHeader.h>

/** A row of equally wide segments, of which one can be selected. */
class QvxSegmented : public juce::Component, public juce::SettableTooltipClient
{
public:
    /** Called with the index of the segment that was selected. */
    std::function<void (int)> onChange;

    explicit QvxSegmented (const juce::StringArray& segmentLabels);
    ~QvxSegmented() override;

    /** A negative index selects none, one beyond the end the last segment. */
    void setSelectedIndex (int index, bool notify);
    int getSelectedIndex() const { return selectedIndex; }

    void setSegmentEnabled (int index, bool shouldBeEnabled);

    /** Renames the segments; returns false and changes nothing for any other number of labels. */
    bool setLabels (const juce::StringArray& newLabels);
    juce::String getLabel (int index) const { return labels[index]; }

    int getIdealWidth() const;

    /** Whether the keyboard can reach the segments. */
    void setSegmentsFocusable (bool shouldBeFocusable);

    /** Every segment shows the tooltip too. */
    void setTooltip (const juce::String& newTooltip) override;
    void setSegmentTooltip (int index, const juce::String& newTooltip);

    void paint (juce::Graphics& g) override;
    void resized() override;

private:
    class Segment;

    juce::StringArray labels;
    std::vector<std::unique_ptr<Segment>> segments;
    int selectedIndex = 0;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxSegmented)
};
