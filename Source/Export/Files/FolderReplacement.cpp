#include "Files/FolderReplacement.h"

FolderReplacement replaceFolder (const juce::File& target, const juce::File& replacement, const juce::File& aside)
{
    // Without a target, what lies aside may be its only copy: an earlier replacement couldn't bring it back.
    const auto existed = target.exists();
    if (existed && ! (aside.deleteRecursively() && target.moveFileTo (aside)))
        return FolderReplacement::oldNotMoved;

    if (replacement.moveFileTo (target))
    {
        aside.deleteRecursively();
        return FolderReplacement::done;
    }

    return ! existed || aside.moveFileTo (target) ? FolderReplacement::notPublished : FolderReplacement::oldNotRestored;
}
