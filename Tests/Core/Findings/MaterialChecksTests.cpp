#include "Findings/MaterialChecks.h"

#include <gtest/gtest.h>

using namespace tarnik;

TEST (MaterialChecks, NamesEmptyTracks)
{
    FindingContext context;
    context.trackLevels = { { "a", 0, true, false }, { "b", 1, false, true }, { "c", 0, true, false } };

    std::vector<Finding> findings;
    checkEmptyTracks (context, findings);
    context.trackLevels.pop_back();
    checkEmptyTracks (context, findings);
    context.trackLevels.erase (context.trackLevels.begin());
    checkEmptyTracks (context, findings);

    ASSERT_EQ (findings.size(), 2u);
    EXPECT_EQ (findings[0].observation, "Detected as empty: a, c.");
    EXPECT_EQ (findings[0].evidence, "2 tracks have a peak level below minus 60 decibels.");
    EXPECT_EQ (findings[1].evidence, "1 track has a peak level below minus 60 decibels.");
}

TEST (MaterialChecks, ComparesTheEndsOfTheUsedTracksOnly)
{
    FindingContext context;
    context.barCount = 70; // an unused file is that long
    context.assessedTracks.resize (3);
    context.assessedTracks[0].bars = 64;
    context.assessedTracks[1].bars = 62;
    context.assessedTracks[2].bars = 64;

    std::vector<Finding> findings;
    checkTrackEnds (context, findings);
    EXPECT_TRUE (findings.empty());

    context.assessedTracks[1].bars = 61;
    checkTrackEnds (context, findings);

    ASSERT_EQ (findings.size(), 1u);
    EXPECT_EQ (findings[0].area, "ausrichtung");
    EXPECT_EQ (findings[0].bar, 61);
    EXPECT_EQ (findings[0].observation, "The used tracks end between bar 61 and bar 64.");
    EXPECT_EQ (findings[0].evidence, "The difference is 3 bars.");
    EXPECT_EQ (findings[0].suggestion, "Export all tracks again from bar 1 to bar 64.");
}

TEST (MaterialChecks, NamesBarelyUsedTracks)
{
    FindingContext context;
    context.barCount = 64;
    context.assessedTracks.resize (2);
    context.assessedTracks[0].name = "Pad";
    context.assessedTracks[0].activeBars = 2;
    context.assessedTracks[1].name = "Riser";
    context.assessedTracks[1].activeBars = 3;
    context.levelStats.barelyUsedTracks = { 0, 1 };

    std::vector<Finding> findings;
    checkBarelyUsedTracks (context, findings);

    ASSERT_EQ (findings.size(), 1u);
    EXPECT_EQ (findings[0].observation, "Active in only a few places: Pad, Riser.");
    EXPECT_EQ (findings[0].evidence, "Pad: 2 of 64 bars, Riser: 3 of 64 bars.");
}

TEST (MaterialChecks, TellsWhetherTheMixExceedsFullScale)
{
    struct Case
    {
        double peak;
        bool fromMixFile;
        const char *level, *observation, *evidence, *suggestion;
    };

    for (const auto& expected :
         { Case { 1.5,
                  false,
                  "bad",
                  "The tracks added by calculation reach the digital maximum.",
                  "The calculated peak level is about 3.5 decibels above zero.",
                  "Lower the mix output by 4.5 decibels and check again for about minus 1 decibel." },
           Case { 1.0,
                  true,
                  "good",
                  "The unselected mix file stays below the digital maximum in the examined signal.",
                  "The calculated peak level is about 0.0 decibels.",
                  "Keep the peak below zero decibels for all 96 bars." } })
    {
        FindingContext context;
        context.barCount = 96;
        context.levelStats.peak = expected.peak;
        context.levelStats.peakFromMixFile = expected.fromMixFile;

        std::vector<Finding> findings;
        checkDigitalPeak (context, findings);

        ASSERT_EQ (findings.size(), 1u);
        EXPECT_EQ (findings[0].level, expected.level);
        EXPECT_EQ (findings[0].observation, expected.observation);
        EXPECT_EQ (findings[0].evidence, expected.evidence);
        EXPECT_EQ (findings[0].suggestion, expected.suggestion);
    }
}

TEST (MaterialChecks, WarnsOfLongPieces)
{
    FindingContext context;
    context.secondsPerBar = 2;
    context.barCount = 190;

    std::vector<Finding> findings;
    checkTrackLength (context, findings);
    EXPECT_TRUE (findings.empty());

    context.secondsPerBar = 2.2388; // 425.372 s
    checkTrackLength (context, findings);

    ASSERT_EQ (findings.size(), 1u);
    EXPECT_EQ (findings[0].observation, "The track lasts 7:05.");
    EXPECT_EQ (findings[0].evidence, "The measured length is 190 bars and 425.4 seconds.");
}
