#include "PlayedSong.h"
#include "Playing/SwellClips.h"
#include "Support/WavFile.h"

class SwellClipsTests : public PlayedSong
{
protected:
    SwellClipsTests()
    {
        swells.onClipsReady = [this] { ++rendered; };
        replaceSong();
    }

    void replaceSong()
    {
        auto audio = makeAudio();
        audio.sources.resize (3);
        audio.sources[2].path = pad;
        mix.replaceMaterial (std::move (audio));
        mix.gesturePlan.swells = { { 1, 3, 2, 0.25, 3, 1 }, { 0, 3, 2, 0.25, 3, 1 } }; // nobody knows the kick's file
    }

    void requestAndWait (int expected)
    {
        swells.requestSwellClips();
        ASSERT_TRUE (waitUntil ([&] { return rendered == expected; }));
        ASSERT_EQ (mix.swellClips->size(), 1u);
        EXPECT_EQ (mix.swellClips->front().track, 1u);
    }

    const juce::String pad = writeWav (folder.file ("Pad.wav"), makeTone (300, 0.5f, 22050, 8), 22050);
    SwellClips swells { song, view, mix };
    int rendered = 0;
};

TEST_F (SwellClipsTests, AreRenderedOnceForEachPlan)
{
    requestAndWait (1);
    requestAndWait (1);

    mix.gesturePlan.swells[0].source = 1;
    swells.requestSwellClips();
    EXPECT_EQ (mix.swellClips, nullptr); // the old ones belong to another plan
    requestAndWait (2);
}

TEST_F (SwellClipsTests, ComeBackAfterTheyWereDropped)
{
    requestAndWait (1);
    swells.cancelSwellClips();
    requestAndWait (2);

    replaceSong(); // measured anew, it has the same plan
    requestAndWait (3);

    mix.gesturePlan.swells.clear();
    swells.requestSwellClips();
    EXPECT_EQ (mix.swellClips, nullptr);
}
