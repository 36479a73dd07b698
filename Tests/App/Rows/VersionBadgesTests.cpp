#include "Rows/VersionBadges.h"

#include <gtest/gtest.h>

/** A version of 32 bars with two tracks; an unused one stands before them. */
class VersionBadges : public testing::Test
{
protected:
    VersionBadges()
    {
        song.audio.tracks.resize (3);
        song.audio.tracks[0].role = "off";
        song.analysis.measurements.tracks.resize (3);
        version.bars = 32;
        version.lanes = { { std::vector<float> (32, 1.0f), {} }, { std::vector<float> (32, 1.0f), {} } };
    }

    std::vector<std::vector<TransitionBadge>> badges() { return versionTransitionBadges (song, gestures, version); }

    Song song;
    tarnik::ArrangementVersion version;
    tarnik::gestures::Gestures gestures;
};

TEST_F (VersionBadges, MarkRollsAndSwells)
{
    gestures.pieces = { { 1, 15.5, 1, 0.125, 0.5f }, { 1, 15.625, 1, 0.125, 1 }, { 9, 15.5, 1, 0.125, 1 } };
    gestures.rollLevels = { { .drop_bar = 17 } };
    gestures.swells = { { .track = 1, .dropBar = 2, .at = 1.5, .clipBars = 1 },
                        { .track = 1, .dropBar = 17, .at = 17, .clipBars = 0 },
                        { .track = 9, .dropBar = 17, .at = 17, .clipBars = 1 } };

    const auto marks = badges();
    ASSERT_EQ (marks.size(), 2u);
    EXPECT_TRUE (marks[0].empty());
    ASSERT_EQ (marks[1].size(), 3u);
    EXPECT_TRUE (marks[1][0].roll && marks[1][0].on);
    EXPECT_EQ (marks[1][0].level, 0.5f);
    EXPECT_EQ (marks[1][0].dropBar, 17);
    EXPECT_EQ (marks[1][1].toBar, 15.75);
    EXPECT_TRUE (marks[1][2].swell);
    EXPECT_EQ (marks[1][2].fromBar, 1) << "nothing lies before bar 1";
}

TEST_F (VersionBadges, MarkSweepsWhereTheTrackIsHeard)
{
    auto& measurement = song.analysis.measurements.tracks[1];
    measurement.blocksPerBar = 2;
    measurement.peakBlockLevel = 1;
    measurement.blockPeaks.assign (64, 1);
    measurement.blockPeaks[2 * 12] = measurement.blockPeaks[2 * 12 + 1] = 0; // bar 13
    version.lanes[0].setGain (11, 0);
    gestures.sweeps = { { .at = 9.5, .length = 7.5, .kind = 1, .start_hz = 150, .lanes = { { 0, 0.5, 0.8, true } } } };

    auto marks = badges()[0];
    ASSERT_EQ (marks.size(), 3u);

    for (const auto& [place, from, to] : { std::tuple { 0u, 9.5, 11.0 }, { 1u, 12.0, 13.0 }, { 2u, 14.0, 17.0 } })
    {
        EXPECT_EQ (marks[place].fromBar, from);
        EXPECT_EQ (marks[place].toBar, to);
        EXPECT_EQ (marks[place].dropBar, 17);
        EXPECT_EQ (marks[place].sweepFromBar, 9.5);
        EXPECT_EQ (marks[place].depth, 0.8);
    }

    EXPECT_EQ (marks[0].curve.size(), 241u);
    EXPECT_GT (marks[0].curve[120], 0.5f);

    gestures.sweeps[0].length = 1.5;
    gestures.sweeps[0].lanes[0].on = false;
    marks = badges()[0];
    EXPECT_FALSE (marks[0].on);
    EXPECT_EQ (marks[0].curve, std::vector<float> (65)) << "flat while it is off";
}
