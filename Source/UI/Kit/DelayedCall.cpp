#include "Kit/DelayedCall.h"

void DelayedCall::start (int milliseconds, std::function<void()> newAction)
{
    action = std::move (newAction);
    startTimer (milliseconds);
}

void DelayedCall::cancel()
{
    stopTimer();
    action = nullptr;
}

void DelayedCall::timerCallback()
{
    // The action may start the next one or destroy this object, so it runs last and as a copy.
    const auto now = std::exchange (action, nullptr);
    stopTimer();
    now();
}
