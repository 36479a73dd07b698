#pragma once

#include "Kit/QvxVisibleRange.h"

/** Marks the bars of the selected finding in an area that shows a timeline: a light wash between two lines. */
void drawHighlightedBars (juce::Graphics& g,
                          juce::Range<int> bars,
                          const QvxVisibleRange& visibleRange,
                          juce::Rectangle<int> area);
