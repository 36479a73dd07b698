#include "TrackCache/UnfinishedEntry.h"

#include "Basics/FilePath.h"

/** Stands between an entry's name and the id of one attempt to write it. */
static const char* const mark = ".teil-";

namespace
{
struct FoldersInUse
{
    juce::CriticalSection lock;
    juce::StringArray paths;
};
} // namespace

static FoldersInUse& foldersInUse()
{
    static FoldersInUse folders;
    return folders;
}

/** Fails when the new name belongs to a file or to a folder that holds something. */
static bool rename (const juce::File& folder, const juce::File& newName)
{
    std::error_code error;
    std::filesystem::rename (standardPath (folder), standardPath (newName), error);
    return ! error;
}

UnfinishedEntry::UnfinishedEntry (const juce::File& entry)
    : folder (entry.getSiblingFile (entry.getFileName() + mark + juce::Uuid().toDashedString())),
      entryFolder (entry)
{
    const juce::ScopedLock oneAtATime (foldersInUse().lock);
    foldersInUse().paths.add (folder.getFullPathName());
}

UnfinishedEntry::~UnfinishedEntry()
{
    folder.deleteRecursively();

    const juce::ScopedLock oneAtATime (foldersInUse().lock);
    foldersInUse().paths.removeString (folder.getFullPathName());
}

bool UnfinishedEntry::publish() { return rename (folder, entryFolder); }

bool UnfinishedEntry::withdraw() { return rename (entryFolder, folder); }

bool UnfinishedEntry::isNameOf (const juce::File& folder) { return folder.getFileName().contains (mark); }

bool UnfinishedEntry::isInUse (const juce::File& folder)
{
    const juce::ScopedLock oneAtATime (foldersInUse().lock);
    return foldersInUse().paths.contains (folder.getFullPathName());
}
