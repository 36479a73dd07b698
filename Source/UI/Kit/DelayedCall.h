#pragma once

#include <JuceHeader.h>

/** One action that happens a little later on the message thread: a click that could still become a double-click, a hint
    that goes away again. As a member of the component that it acts on it can never outlive it: destroying the component
    drops the action. */
class DelayedCall : private juce::Timer
{
public:
    /** How long a click waits for a second one. */
    static constexpr int doubleClickMs = 250;

    /** Lets the action happen after a while, in place of one that still waits. The action may destroy its component. */
    void start (int milliseconds, std::function<void()> newAction);

    /** Drops the action if it still waits. */
    void cancel();

    bool isWaiting() const { return isTimerRunning(); }

private:
    void timerCallback() override;

    std::function<void()> action;
};
