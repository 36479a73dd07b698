#include "Basics/FileReplacement.h"
#include "Basics/FileTarget.h"
#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

TEST (FileTarget, OnlyOrdinaryFilesOutsideTheSongAreReplaced)
{
    const TemporaryFolder folder;
    const auto stem = folder.file ("song/Kick.wav");
    stem.create();
    stem.replaceWithText ("sound");
    folder.file ("old.txt").replaceWithText ("old");
    folder.file ("folder").createDirectory();
    mkfifo (folder.file ("pipe").getFullPathName().toRawUTF8(), 0600);

    const auto link = [&] (const char* name, const char* target)
    { juce::File::createSymbolicLink (folder.file (name), target, true); };
    link ("to stem", "song/Kick.wav");
    link ("to link", "to stem");
    link ("to old", "old.txt");
    link ("to new", "new.txt");
    link ("to folder", "folder");
    link ("to itself", "to itself");

    const auto ofSong = "it belongs to the open song", noFile = "it is a device or a pipe, and no ordinary file";

    for (const auto& [name, problem] : { std::pair ("song/Kick.wav", ofSong),
                                         { "to stem", ofSong },
                                         { "to link", ofSong },
                                         { "song", ofSong },
                                         { "folder", "it is a folder" },
                                         { "to folder", "it is a folder" },
                                         { "pipe", noFile },
                                         { "/dev/null", noFile },
                                         { "to itself", "Too many levels of symbolic links" },
                                         { "old.txt", "" },
                                         { "to old", "" },
                                         { "to new", "" },
                                         { "another.txt", "" } })
    {
        const auto target = folder.file (name);
        EXPECT_EQ (findTargetProblem (target, { stem.getFullPathName() }), problem) << name;

        if (juce::String (problem) != ofSong)
            EXPECT_EQ ((bool) replaceFileWithText (target, "new"), juce::String (problem).isEmpty()) << name;
    }

    EXPECT_TRUE (folder.file ("to old").isSymbolicLink());
    EXPECT_EQ (folder.file ("old.txt").loadFileAsString(), "new");
    EXPECT_EQ (folder.file ("new.txt").loadFileAsString(), "new");
    EXPECT_TRUE (folder.file ("folder").isDirectory());
    EXPECT_EQ (findTargetProblem (folder.file ("folder"), {}, TargetKind::folder), "");
}
