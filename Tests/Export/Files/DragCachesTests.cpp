#include "Files/DragCaches.h"
#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>

static juce::File makeFile (const juce::File& file, double hoursAgo)
{
    file.create();
    file.setLastModificationTime (juce::Time::getCurrentTime() - juce::RelativeTime::hours (hoursAgo));
    return file;
}

TEST (DragCaches, ARenderReachesItsTargetWhole)
{
    TemporaryFolder cache;
    const auto target = makeFile (cache.file ("Bass.wav"), 1);
    const auto abandoned = makeFile (cache.file ("Bass.wav.0123456789ab.part"), 1);
    const auto running = makeFile (cache.file ("Bass.wav.ba9876543210.part"), 0);

    const auto part = removeStalePartFiles (target);
    EXPECT_FALSE (abandoned.exists());
    EXPECT_TRUE (running.exists());
    EXPECT_EQ (part.getParentDirectory(), cache.folder);

    EXPECT_FALSE (commitPartFile (part, target));
    EXPECT_TRUE (target.exists());

    part.replaceWithText ("new");
    EXPECT_TRUE (commitPartFile (part, target));
    EXPECT_EQ (target.loadFileAsString(), "new");
    EXPECT_FALSE (part.exists());
}

TEST (DragCaches, AreEmptiedOfWhatTheProgramWrote)
{
    TemporaryFolder cache;
    for (const auto* name : { "drag-1/Bass.wav", "drag-2/Pad.wav", "techno_0123.mid", "song.wav" })
        cache.file (name).create();

    sweepDragCache (cache.folder);
    pruneMidiDragCache (cache.folder);
    EXPECT_EQ (cache.folder.findChildFiles (juce::File::findFilesAndDirectories, true).size(), 1);
    EXPECT_TRUE (cache.file ("song.wav").exists());
}
