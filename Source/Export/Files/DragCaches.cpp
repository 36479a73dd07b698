/*
 * Clears leftovers out of the drag folders and completes renders in two steps: a part file beside
 * the target, then a move onto it.
 */
#include "Files/DragCaches.h"

juce::File removeStalePartFiles (const juce::File& target)
{
    const auto beginning = target.getFileName() + ".";
    const auto someTimeAgo = juce::Time::getCurrentTime() - juce::RelativeTime::minutes (10);

    // Younger part files stay, since one may belong to a render that is still being written.
    for (const auto& file : target.getParentDirectory().findChildFiles (juce::File::findFiles, false))
        if (file.getFileName().startsWith (beginning) && file.getFileName().endsWith ("part")
            && file.getLastModificationTime() < someTimeAgo)
            file.deleteFile();

    // The random piece keeps two renders of the same target from writing into one file.
    return target.getSiblingFile (beginning + juce::Uuid().toString().substring (0, 12) + ".part");
}

bool commitPartFile (const juce::File& partFile, const juce::File& target)
{
    return partFile.existsAsFile() && partFile.replaceFileIn (target);
}

void sweepDragCache (const juce::File& folder)
{
    for (const auto& render : folder.findChildFiles (juce::File::findFilesAndDirectories, false, "drag-*"))
        render.deleteRecursively();
}

void pruneMidiDragCache (const juce::File& folder)
{
    for (const auto& file : folder.findChildFiles (juce::File::findFiles, false, "*.mid"))
        file.deleteFile();
}
