#pragma once

#include <JuceHeader.h>

/** How it went to put a new file into another's place. It counts as true when the new file is there. */
struct FileReplacement
{
    bool refused = false; ///< the target must stay as it is, so that nothing was written
    bool written = false; ///< the new file was complete; otherwise the disk is full, or whoever wrote it gave up
    bool replaced = false; ///< it took the target's place
    juce::String reason; ///< why not, as far as the system tells

    operator bool() const { return replaced; }

    /** A sentence for the user about what failed, and why; empty when nothing did.
        @param notWritten begins it when the new file couldn't be completed
    */
    juce::String errorFor (const juce::File& target, const juce::String& notWritten = "Could not write ") const;
};

/** Writes a new file beside the target and moves it into the target's place once every byte is on the disk. When anything
    fails, `write` included, the target is as it was before. A link stays, and the file that it leads to is replaced; what
    is no ordinary file is refused before anything is written. */
FileReplacement replaceFile (const juce::File& target, const std::function<bool (juce::OutputStream&)>& write);

/** The same for a text: UTF-8, with the line ends that it has. */
FileReplacement replaceFileWithText (const juce::File& target, const juce::String& text);
