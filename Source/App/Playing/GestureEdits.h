#pragma once

#include "Playing/TransitionPlan.h"

/** One transition of one track, switched or reshaped by hand on the shown card. */
class GestureEdits
{
public:
    GestureEdits (Song& song, VersionShelf& shelf, TransitionPlan& plan);

    /** Switches all transitions of a kind of one track: "filter", "roll" or "swell". */
    void toggleGesture (int track, const juce::String& kind, bool isOn);

    /** Reshapes a filter sweep; its first shape forgets the hand edit. */
    void reshapeSweep (int track, int dropBar, double peak, double depth);

private:
    Song& song;
    VersionShelf& shelf;
    TransitionPlan& plan;
};
