#include "Files/FolderReplacement.h"

FolderReplacement replaceFolder (const juce::File& target, const juce::File& replacement, const juce::File& aside)
{
    const auto asideIsFree = aside.deleteRecursively();
    const auto existed = target.exists();
    if (existed && ! (asideIsFree && target.moveFileTo (aside)))
        return FolderReplacement::oldNotMoved;

    if (replacement.moveFileTo (target))
    {
        aside.deleteRecursively();
        return FolderReplacement::done;
    }

    return ! existed || aside.moveFileTo (target) ? FolderReplacement::notPublished : FolderReplacement::oldNotRestored;
}
