#pragma once

#include <JuceHeader.h>

/** As long as it lives, the user's other Quorvex programs wait where they want one too. They do so for at most a few seconds,
    since one that has stopped for good must not stop the others. */
class ProgramLock
{
public:
    ProgramLock()
        : lock ("quorvex-" + juce::SystemStats::getLogonName())
    {
        constexpr int longestWaitMillis = 5000;
        lock.enter (longestWaitMillis);
    }

private:
    juce::InterProcessLock lock; // its end leaves it

    JUCE_DECLARE_NON_COPYABLE (ProgramLock)
};
