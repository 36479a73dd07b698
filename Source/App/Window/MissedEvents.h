#pragma once

#include <JuceHeader.h>

/** Brings a window the events of the display that JUCE misses on Linux: clicks and repaints that wait until the mouse moves
    again, and the horizontal wheel. Other systems tell of all by themselves. */
class MissedEvents
{
public:
    explicit MissedEvents (juce::Component& windowToServe);
    ~MissedEvents();

private:
    struct SidewaysWheel;

    std::unique_ptr<SidewaysWheel> sidewaysWheel;
    juce::TimedCallback waitingEvents;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (MissedEvents)
};
