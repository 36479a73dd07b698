#pragma once

#include "Kit/QvxVisibleRange.h"

/** The line at the bar that plays. It lies over a timeline and lets the mouse through. */
class QvxPlayhead : public juce::Component
{
public:
    QvxPlayhead();

    void setVisibleRange (const QvxVisibleRange& newRange);
    void setPlayheadBar (double newBar);

    void paint (juce::Graphics& g) override;

private:
    juce::Rectangle<int> lineBounds() const;
    void repaintLine (juce::Rectangle<int> oldLine);

    QvxVisibleRange visibleRange;
    double playheadBar = 1.0;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxPlayhead)
};
