#pragma once

#include <JuceHeader.h>

/** Maximises a window on the screen where it has just been put. JUCE would ask the display for its place and put it there once
    more: while the window manager is still busy, that is on another screen. */
void maximise (juce::ResizableWindow& window);
