#pragma once

#include "Kit/QvxVisibleRange.h"

/** The strip "Changes per bar": for each bar, how many tracks the shown version adds to the original and how many it
    takes away. */
class QvxDeltaStrip : public juce::Component
{
public:
    void setVisibleRange (const QvxVisibleRange& newRange);

    /** The numbers of added and removed tracks, bar by bar, and the number that fills the strip's height. */
    void setData (std::vector<int> newAdded, std::vector<int> newRemoved, int newMaximum);
    bool hasData() const { return ! added.empty() || ! removed.empty(); }

    void setHeadWidth (int newWidth);

    void paint (juce::Graphics& g) override;

private:
    void drawChanges (juce::Graphics& g, juce::Rectangle<int> lane) const;

    QvxVisibleRange visibleRange;
    std::vector<int> added, removed;
    int maximum = 1;
    int headWidth = 340;
};
