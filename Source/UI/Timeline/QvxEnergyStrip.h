#pragma once

#include "Kit/QvxChevronButton.h"
#include "Kit/QvxSegmented.h"
#include "Timeline/EnergyGraph.h"
#include "Timeline/QvxPlayhead.h"

/** The measurement strip above the track rows. For each bar its graph shows the loudness against the template, how many
    roles play, or which. A click on the graph moves playback there. */
class QvxEnergyStrip : public juce::Component, public juce::SettableTooltipClient
{
public:
    static constexpr int expandedHeight = 79;
    static constexpr int collapsedHeight = 30;

    std::function<void (bool)> onCollapsedChanged; ///< by the user

    /** Called with the bar under a click, with its fraction. */
    std::function<void (double)> onSeek;

    QvxEnergyStrip();

    void setHeadWidth (int newWidth);
    void setVisibleRange (const QvxVisibleRange& newRange);
    void setPlayheadBar (double bar) { playhead.setPlayheadBar (bar); }

    // What the graph shows; see there.
    void setVersionCurve (std::vector<float> newCurve);
    void setTemplateCurve (std::vector<float> newCurve);
    void setRoleBits (std::vector<std::uint8_t> newBits);
    void setHasChangedBars (bool newValue);
    void setHighlightRange (juce::Range<int> newBars);

    void setCollapsed (bool shouldBeCollapsed);
    bool isCollapsed() const { return collapsed; }

    /** Looks up all texts again after a change of the interface language. */
    void refreshTexts();

    void paint (juce::Graphics& g) override;
    void resized() override;
    void mouseDown (const juce::MouseEvent& event) override;

private:
    void userSetsCollapsed (bool shouldBeCollapsed);
    void chooseMode (int index);
    void showWhetherCollapsed();

    int headWidth = 340;
    bool collapsed = false;

    EnergyGraph graph;
    QvxPlayhead playhead;
    QvxSegmented modeSwitch { { "Energy", "Texture", "Roles" } };
    QvxChevronButton chevron { "measurement strip", QvxChevronButton::PanelSide::top };

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxEnergyStrip)
};
