#pragma once

#include <JuceHeader.h>

/** A folder of its own for one test, removed with all that it holds at the end of the scope. */
class TemporaryFolder
{
public:
    TemporaryFolder();
    ~TemporaryFolder();

    juce::File file (const juce::String& relativePath) const { return folder.getChildFile (relativePath); }
    juce::String path() const { return folder.getFullPathName(); }

    const juce::File folder;

    JUCE_DECLARE_NON_COPYABLE (TemporaryFolder)
};
