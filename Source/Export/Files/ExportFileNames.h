#pragma once

#include <JuceHeader.h>

/** Makes a file name that every system takes, without extension, from a name that the user gave.

    Letters and digits of all alphabets, blanks, "-" and "_" stay. What follows " / " is dropped.
    @param limit most characters that the name may have
*/
juce::String exportFileName (const juce::String& name, int limit);

/** The same with the length that cards, projects and tracks may have. */
juce::String safeExportFileName (const juce::String& name);

/** WAV file names for tracks, all different, also on systems that don't tell capitals from small letters. */
juce::StringArray uniqueWavNames (const juce::StringArray& trackNames);

/** Gives out names that differ from each other without regard to case. */
class UniqueNames
{
public:
    /** Returns beginning and ending joined. When that name was given out before, a number comes between them, and the
        beginning is shortened for it. */
    juce::String next (const juce::String& beginning, const juce::String& ending);

private:
    std::set<std::u32string> taken;
};
