#include "Tracks/TrackGrips.h"

#include "Kit/FileDragOut.h"
#include "Support/TemporaryFolder.h"
#include "Support/TestMouse.h"

#include <gtest/gtest.h>

namespace
{
class TrackGripsTest : public testing::Test
{
public:
    TrackGripsTest()
    {
        grip.setSize (26, 26);
        grip.onDragFileWanted = [this] { ++wanted; };
        dragFileOut = [this] (auto& file, auto&, auto whenDone)
        {
            dragged.add (file.getFileName());
            finishDrag = whenDone;
        };
    }

    /** Presses on the grip, moves the mouse by some pixels and some more, and lets go. */
    void drag (int distance)
    {
        mouse.moveTo (grip, { 10, 10 });
        mouse.press();
        mouse.moveTo (grip, { 10 + distance, 10 });
        mouse.moveTo (grip, { 10 + distance, 11 });
        mouse.release();
    }

    juce::File makeFile (const juce::String& name)
    {
        folder.file (name).create();
        return folder.file (name);
    }

    TemporaryFolder folder;
    QvxTrackDragGrip grip;
    TestMouse mouse { grip };
    int wanted = 0;
    juce::StringArray dragged;
    std::function<void()> finishDrag;
};
} // namespace

TEST_F (TrackGripsTest, DragsAFileThatLiesReadyOnceAPress)
{
    grip.setDragFileProvider ([this] { return makeFile ("Provided.wav"); });
    drag (4);
    EXPECT_TRUE (dragged.isEmpty());
    drag (100);
    EXPECT_EQ (dragged, juce::StringArray ("Provided.wav"));

    grip.setSourceFile (makeFile ("Bass.wav"));
    drag (5);
    EXPECT_EQ (dragged, juce::StringArray ("Provided.wav", "Bass.wav"));
    EXPECT_EQ (wanted, 0);
}

TEST_F (TrackGripsTest, AsksForAFileThatMustBePrepared)
{
    grip.setSourceFile (makeFile ("Bass.wav"));
    grip.setDragRenderNeeded (true);
    drag (0);
    drag (50);
    EXPECT_EQ (wanted, 2);
    EXPECT_TRUE (dragged.isEmpty());

    const auto prepared = makeFile ("Prepared.wav");
    grip.setDragProgress (50);
    grip.setDragFile (prepared);
    drag (50);
    EXPECT_EQ (dragged, juce::StringArray ("Prepared.wav"));
    EXPECT_EQ (wanted, 2);

    // The folder of prepared files can be emptied at any time.
    prepared.deleteFile();
    drag (50);
    EXPECT_EQ (dragged.size(), 1);
    EXPECT_EQ (wanted, 3);

    grip.setDragFile (prepared);
    EXPECT_TRUE (grip.hasFailed());
}
