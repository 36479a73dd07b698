#pragma once

#include <JuceHeader.h>

/** Tells that somebody works on a file or folder. It ends with this object, and also when the program is killed, so that what
    is left without one can be removed. */
class FileLock
{
public:
    explicit FileLock (const juce::File& fileOrFolder);
    ~FileLock();

    /** False when another job has it, of this program or of another one. */
    bool isHeld() const;

private:
    const int descriptor;

    JUCE_DECLARE_NON_COPYABLE (FileLock)
};
