#pragma once

#include <JuceHeader.h>

/** JUCE drops the picture of a window in which nothing has changed for 3 s. With the next one it places the window anew, in whole
    pixels of the interface: it would move by itself, which also closes a menu that has just opened. */
class KeptPicture
{
public:
    explicit KeptPicture (juce::Component& window)
        : change ([&window] { window.repaint (0, 0, 1, 1); })
    {
        change.startTimerHz (1);
    }

private:
    juce::TimedCallback change;
};
