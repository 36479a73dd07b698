#include "Tracks/QvxTrackRow.h"

#include "Support/MessageLoop.h"
#include "Support/TestMouse.h"

#include <gtest/gtest.h>

namespace
{
/** A row with a filter sweep over the bars 9 to 16, whose curve is highest after a quarter of them. */
class QvxTrackRowTest : public testing::Test
{
public:
    QvxTrackRowTest()
    {
        row.setSize (340 + 640, 46);
        row.setVisibleRange ({ .firstBar = 1.0, .barCount = 16 }); // a bar is 40 pixels wide
        row.setTransitionBadges ({ sweep });
        row.onSeek = [this] (double bar) { reported.add ("seek " + juce::String (bar, 2)); };
        row.onSweepPeakChanged = [this] (int dropBar, double peak, double depth) {
            reported.add ("sweep " + juce::String (dropBar) + " " + juce::String (peak, 2) + " "
                          + juce::String (depth, 2));
        };
        row.onGestureToggled = [this] (auto& kind, bool on) { reported.add (kind + (on ? " on" : " off")); };
    }

    void pressAt (juce::Point<int> position)
    {
        mouse.moveTo (row, position);
        mouse.press();
    }

    const TransitionBadge sweep { .fromBar = 9,
                                  .toBar = 17,
                                  .on = true,
                                  .dropBar = 17,
                                  .curve = { 0, 1, 0.9f, 0.7f, 0 },
                                  .sweepFromBar = 9,
                                  .sweepToBar = 17 };
    const juce::Point<int> handle { 340 + 10 * 40, 6 };
    QvxTrackRow row { "Pad", QuorvexLookAndFeel::Harm };
    TestMouse mouse { row };
    juce::StringArray reported;
};
} // namespace

TEST_F (QvxTrackRowTest, AClickInTheLaneSeeksAtOnce)
{
    pressAt ({ 340 + 60, 20 });
    EXPECT_EQ (reported, juce::StringArray ("seek 2.50"));
}

TEST_F (QvxTrackRowTest, TheSweepFollowsItsHandle)
{
    pressAt (handle);
    mouse.moveTo (row, handle.translated (2, 0));
    mouse.moveTo (row, handle.translated (80, 23));
    EXPECT_TRUE (reported.isEmpty());
    mouse.release();
    EXPECT_EQ (reported, juce::StringArray ("sweep 17 0.50 0.50"));

    reported.clear();
    pressAt ({ 340 + 12 * 40, 23 }); // where the handle went
    mouse.moveTo (row, { 980, 200 });
    mouse.release();
    EXPECT_EQ (reported, juce::StringArray ("sweep 17 0.85 0.00"));
}

TEST_F (QvxTrackRowTest, AClickOnTheHandleSeeksAndADoubleClickResetsTheSweep)
{
    pressAt (handle);
    mouse.release();
    EXPECT_TRUE (reported.isEmpty());
    EXPECT_TRUE (waitUntil ([this] { return ! reported.isEmpty(); }));
    EXPECT_EQ (reported, juce::StringArray ("seek 11.00"));

    reported.clear();
    mouse.wait (1000);
    for (int click = 0; click < 2; ++click)
    {
        mouse.press();
        mouse.release();
    }
    runMessageLoop (DelayedCall::doubleClickMs + 50);
    EXPECT_EQ (reported, juce::StringArray ("sweep 17 0.25 1.00"));
}

TEST_F (QvxTrackRowTest, LetsGoOfASweepThatIsNoMore)
{
    pressAt (handle);
    row.setTransitionBadges ({});
    mouse.moveTo (row, handle.translated (80, 0));
    mouse.release();
    EXPECT_TRUE (reported.isEmpty());
}

TEST_F (QvxTrackRowTest, PillsSwitchAllEffectsOfAKind)
{
    const TransitionBadge rollOff { .roll = true }, rollOn { .roll = true, .on = true }, filterOff {};
    row.setTransitionBadges ({ rollOff, rollOn, filterOff });
    EXPECT_EQ (row.getBadgeText(), "ROLL + FILTER");
    EXPECT_EQ (row.getEffectKeys(), "roll:on|filter:off");
    EXPECT_FALSE (row.areEffectsOff());

    pressAt ({ 340 - 105, 12 });
    mouse.release();
    EXPECT_EQ (row.getTooltip(), "Switch this effect on");
    EXPECT_EQ (reported, juce::StringArray ("filter on"));

    row.setBarChanges ({ 0, 2, 3 });
    pressAt ({ 340 - 105, 12 });
    EXPECT_EQ (row.getEffectKeys(), "-");
    EXPECT_EQ (reported.size(), 1);
}

TEST_F (QvxTrackRowTest, AResetVolumeIsReportedToBeStored)
{
    row.volume.onChange = [this] (float gain) { reported.add ("hear " + juce::String (gain, 2)); };
    row.volume.onCommit = [this] (float gain) { reported.add ("store " + juce::String (gain, 2)); };

    mouse.doubleClick (row.volume);
    EXPECT_EQ (reported, juce::StringArray ("hear 0.50", "store 0.50", "hear 1.00", "store 1.00"));
}
