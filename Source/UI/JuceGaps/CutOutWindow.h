#pragma once

#include <JuceHeader.h>

/** Leaves of a window only what lies inside an outline. Without a compositor, as on many desktops with Openbox, the transparent
    rest would be black and hide what is behind it. */
void cutOut (const juce::Component& window, const juce::Path& outline);
