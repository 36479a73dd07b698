#pragma once

#include <JuceHeader.h>

/** Brings a window the events of the display that JUCE misses on Linux: clicks and repaints that wait until the mouse moves
    again, the horizontal wheel, and screens that come and go. Other systems tell of all by themselves. */
class MissedEvents
{
public:
    explicit MissedEvents (juce::Component& windowToServe);
    ~MissedEvents();

private:
    struct Listener;

    std::unique_ptr<Listener> listener;
    juce::TimedCallback waitingEvents;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (MissedEvents)
};
