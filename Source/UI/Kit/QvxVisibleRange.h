#pragma once

#include <JuceHeader.h>

/** The window of bars that a timeline shows across its width. Bars are numbered from 1 and may be fractional: 5.5 is the
    middle of bar 5. Everything that draws or steers bars keeps a copy and asks it for the sums. */
struct QvxVisibleRange
{
    double firstBar = 1.0; ///< the bar at the left edge
    int barCount = 128; ///< bars across the width
    double secondsPerBar = 1.92;

    /** Whether nothing would look different with the other window. */
    bool isSameAs (const QvxVisibleRange& other) const;
    bool contains (double bar) const;

    // Between bars and the pixels of an area.
    double xToBar (float x, int width) const;
    float barToX (double bar, int width) const;

    /** The part of an area that the bars from `from` up to `to` cover; empty when none of it shows. */
    juce::Rectangle<int> barSpanToRect (double from, double to, juce::Rectangle<int> area) const;

    /** The bars that get a number and a grid line: the given section starts when the window is long, else every 4th, 8th,
        16th … bar, always with room for a number between two of them. */
    std::vector<int> gridBars (int width, const std::vector<int>& boundaryBars) const;

    // Moving the window. Each gives the new one; the limits are those of a piece of `totalBars`: at least 2 bars, at most
    // the whole piece, and nothing beyond its ends.
    QvxVisibleRange showing (int newBarCount, double newFirstBar, int totalBars) const;
    QvxVisibleRange scrolledTo (double newFirstBar, int totalBars) const;

    /** Zooms so that the playhead, or the middle while the playhead isn't in sight, stays where it is on screen. */
    QvxVisibleRange zoomedTo (int newBarCount, double playheadBar, int totalBars) const;

    /** What a drag over the timeline asks for, starting from this window: sideways scrolls, 90 pixels down double the bars,
        90 up halve them, and the bar under the press stays under the mouse. Its limits come with `showing`. */
    QvxVisibleRange dragged (int pressX, juce::Point<int> distance, int width) const;

    /** "bars 3-19", or "all 120 bars" when the whole piece shows. */
    juce::String describe (int totalBars) const;
};

/** "bars 3-19", in the language of the interface. */
juce::String describeBars (int firstBar, int lastBar);

/** "16 bars", in the language of the interface. */
juce::String describeBarCount (int bars);

/** Minutes and seconds, such as "3:04". */
juce::String describeTime (double seconds);
