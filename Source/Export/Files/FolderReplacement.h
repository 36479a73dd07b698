#pragma once

#include <JuceHeader.h>

/** How it went to put a new folder into an old one's place. */
enum class FolderReplacement
{
    done,
    oldNotMoved, ///< the target can't be moved aside; it is as it was
    notPublished, ///< the new folder can't take the place; the target is as it was
    oldNotRestored ///< nor could the old one return: it still waits where it was put aside
};

/** Moves a finished folder to its target.
    @param aside where the old folder waits meanwhile; what lies there is deleted once the target exists
*/
FolderReplacement replaceFolder (const juce::File& target, const juce::File& replacement, const juce::File& aside);
