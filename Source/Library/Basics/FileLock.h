#pragma once

#include <JuceHeader.h>

/** Tells that somebody works on a file. It ends with this object, and also when the program is killed, so that what
    is left without one can be removed. */
class FileLock
{
public:
    explicit FileLock (const juce::File& file);
    ~FileLock();

    bool isHeld() const { return state == State::held; }

    /** Another job has it, of this program or of another one. Some network drives know no locks: there neither is true. */
    bool isTaken() const { return state == State::taken; }

private:
    enum class State
    {
        held,
        taken,
        unknown
    };

    State tryToLock() const;

    const int descriptor;
    const State state;

    JUCE_DECLARE_NON_COPYABLE (FileLock)
};

/** Whether a killed program left this file unfinished. What is new may belong to another computer: a sync client brings
    it here without its lock, and would delete it there as well. */
bool isLeftover (const juce::File& unfinished);
