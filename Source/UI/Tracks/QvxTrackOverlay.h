#pragma once

#include "Kit/QvxVisibleRange.h"

/** What lies over the lanes of all tracks: the lines of bars and beats, hatching where the shown version plays material
    from other bars, and the bars of the selected finding. It lets the mouse through. */
class QvxTrackOverlay : public juce::Component
{
public:
    QvxTrackOverlay();

    void setVisibleRange (const QvxVisibleRange& newRange);
    void setHighlightRange (juce::Range<int> newBars);
    void setChangedBars (std::vector<juce::Range<int>> newRanges);

    /** The bars at which sections start, in ascending order. */
    void setSectionBoundaries (std::vector<int> newBars);

    void paint (juce::Graphics& g) override;

private:
    void drawBeatLines (juce::Graphics& g) const;
    void drawLineAt (juce::Graphics& g, double bar) const;

    QvxVisibleRange visibleRange;
    juce::Range<int> highlight;
    std::vector<juce::Range<int>> changedBars;
    std::vector<int> sectionBoundaries;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxTrackOverlay)
};
