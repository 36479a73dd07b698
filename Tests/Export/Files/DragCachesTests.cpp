#include "Files/DragCaches.h"
#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>

static juce::File makeFile (const juce::File& file, double hoursAgo, int bytes = 1)
{
    file.create();
    file.replaceWithText (juce::String::repeatedString ("x", bytes));
    const auto time = juce::Time::getCurrentTime() - juce::RelativeTime::hours (hoursAgo);
    file.setLastModificationTime (time);
    file.getParentDirectory().setLastModificationTime (time);
    return file;
}

TEST (DragCaches, SweepKeepsWhatIsNewAndFits)
{
    TemporaryFolder cache;
    const auto oldWav = makeFile (cache.file ("drag-old.wav"), 30);
    const auto newWav = makeFile (cache.file ("drag-new.wav"), 1);
    const auto foreign = makeFile (cache.file ("song.wav"), 30);
    const auto tooOld = makeFile (cache.file ("drag-1/a.wav"), 30);
    const auto kept = makeFile (cache.file ("drag-2/a.wav"), 20, 1000);
    const auto older = makeFile (cache.file ("drag-3/a.wav"), 10, 1000);
    const auto newest = makeFile (cache.file ("drag-4/a.wav"), 5, 1000);

    const auto keep = kept.getParentDirectory();
    EXPECT_EQ (sweepDragCache (cache.folder, juce::RelativeTime::hours (24), 2500, keep), 3);
    EXPECT_FALSE (oldWav.exists() || tooOld.getParentDirectory().exists() || older.exists());
    EXPECT_TRUE (newWav.exists() && kept.exists() && newest.exists());

    EXPECT_EQ (sweepDragCache (cache.folder, {}, 2500, keep), 2);
    EXPECT_FALSE (newWav.exists() || newest.exists());
    EXPECT_TRUE (kept.exists() && foreign.exists());

    EXPECT_EQ (sweepDragCache (cache.file ("missing"), {}, 0, {}), 0);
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

TEST (DragCaches, OldMidiFilesGo)
{
    TemporaryFolder cache;
    const auto old = makeFile (cache.file ("old.mid"), 2);
    const auto recent = makeFile (cache.file ("new.mid"), 0.5);
    const auto other = makeFile (cache.file ("old.txt"), 2);

    pruneMidiDragCache (cache.folder, 1);
    EXPECT_FALSE (old.exists());
    EXPECT_TRUE (recent.exists() && other.exists());
}
