#pragma once

#include "Basics/FileLock.h"

/** A new file beside its target, for as long as it isn't complete. Its name has no audio ending, so that nobody takes a half
    of a song for a stem.

    A program that is killed leaves its part files behind; the next one in the same folder removes them after a while.
*/
class PartFile
{
public:
    explicit PartFile (const juce::File& targetFile);

    /** Deletes what wasn't moved. */
    ~PartFile();

    const juce::File& getFile() const { return file; }

    /** Lets the file take the target's place. */
    bool moveToTarget() const;

private:
    const juce::File target;
    const juce::File file;
    std::optional<FileLock> lock;

    JUCE_DECLARE_NON_COPYABLE (PartFile)
};
