#pragma once

#include <JuceHeader.h>

/** A copy of the project file that is about to be replaced. It is deleted with this object, unless it is the only one left. */
class SpareProject
{
public:
    explicit SpareProject (const juce::File& projectFile);
    ~SpareProject();

    /** A sentence for the user when there is no room for the copy; the project must not be replaced then. */
    const juce::String& getError() const { return error; }

    /** Puts the old project back, or removes the new one where there was none.
        @param problem says why; when the old one can't return, it also says where that lies
    */
    void bringBack (juce::String& problem);

private:
    const juce::File project;
    juce::File copy; ///< no file when there was no project
    juce::String error;

    JUCE_DECLARE_NON_COPYABLE (SpareProject)
};
