#include "Findings/ContrastChecks.h"

#include <gtest/gtest.h>

using namespace tarnik;

/** Kick, Pad and Lead play in every one of 64 bars; Lead weighs most of those that can be taken out. */
class ContrastChecks : public testing::Test
{
protected:
    ContrastChecks()
    {
        for (const auto& [name, role] : { std::pair { "Kick", "kick" }, { "Pad", "harm" }, { "Lead", "harm" } })
        {
            auto& track = context.assessedTracks.emplace_back();
            track.name = name;
            track.role = role;
            track.barLevels = levels;
        }
    }

    const std::vector<float> levels = std::vector<float> (64, 1.0f);
    const std::vector<double> weights { 0.9, 0.3, 0.4 };
    FindingContext context;
    std::vector<Finding> findings;
};

TEST_F (ContrastChecks, ReportsTheClosestRepetitionOfEachLabel)
{
    context.repeatedComparisons = { { "Drop", 1, 17, 16, {} },
                                    { "Drop", 1, 33, 16, { true, 0.85, 0, 0, 16 } },
                                    { "Drop", 1, 49, 16, { true, 0.85, 0, 0, 16 } },
                                    { "Break", 9, 49, 4, { true, 0.8499, 0, 0, 4 } },
                                    { "Outro", 60, 62, 2, {} } };

    checkSectionActivity (context, weights, findings);

    ASSERT_EQ (findings.size(), 3u);
    EXPECT_EQ (findings[0].level, "warn");
    EXPECT_EQ (findings[0].bar, 33);
    EXPECT_EQ (findings[0].observation, "Section Drop from bar 33 has similar activity to section Drop from bar 1.");
    EXPECT_EQ (findings[0].evidence,
               "Over the first 16 shared bars, track activity similarity is 0,850. From 0,85, it counts as high here.");
    EXPECT_EQ (findings[0].suggestion, "Remove track Lead from bar 33 to bar 40 and add it only from bar 41.");

    EXPECT_EQ (findings[1].level, "good");
    EXPECT_EQ (findings[1].title, "Two sections differ in track activity");
    EXPECT_EQ (findings[1].suggestion, "Keep the different activity and the shared track Lead.");

    EXPECT_EQ (findings[2].level, "warn");
    EXPECT_EQ (findings[2].observation,
               "The sections Outro from bar 60 and bar 62 contain no comparable track activity.");
    EXPECT_EQ (findings[2].suggestion, "End the later section 8 bars earlier.");
}

TEST_F (ContrastChecks, SuggestsAnEarlierEndWhenOnlyTheRhythmIsShared)
{
    context.assessedTracks.resize (1);
    context.repeatedComparisons = { { "Drop", 1, 49, 4, { true, 0.9, 0, 0, 4 } } };

    checkSectionActivity (context, weights, findings);

    ASSERT_EQ (findings.size(), 1u);
    EXPECT_EQ (findings[0].suggestion, "End the later section 8 bars earlier.");
}

TEST_F (ContrastChecks, ReportsTheNeighboursWithTheLeastContrast)
{
    checkAdjacentContrast (context, weights, findings);
    EXPECT_TRUE (findings.empty());

    context.adjacentComparisons = {
        { "Intro", 1, 0.5, "Buildup", 17, 0.55, 0.0501, 0.05, true, 16, { true, 0.9126, 0, 0, 16 }, 0, 1 },
        { "Buildup", 17, 0.55, "Drop", 33, 0.9, 0.35, 0.35, false, 16, {}, 1, 2 }
    };
    checkAdjacentContrast (context, weights, findings);
    context.adjacentComparisons.erase (context.adjacentComparisons.begin());
    checkAdjacentContrast (context, weights, findings);

    ASSERT_EQ (findings.size(), 2u);
    EXPECT_EQ (findings[0].level, "warn");
    EXPECT_EQ (findings[0].bar, 17);
    EXPECT_EQ (findings[0].observation,
               "Section Buildup from bar 17 follows section Intro from bar 1 with almost the same energy.");
    EXPECT_EQ (findings[0].evidence,
               "The energy gap is 0,050. Below 0,10, it counts as small here. 1 of 2 adjacent pairs are below it. Over "
               "the first 16 shared bars, track activity similarity is 0,913. In the later section, 0 tracks are added "
               "and 1 drops out.");
    EXPECT_EQ (findings[0].suggestion,
               "Remove track Lead from the section starting at bar 17 and add it again only after 8 bars.");

    EXPECT_EQ (findings[1].level, "good");
    EXPECT_EQ (findings[1].observation,
               "The smallest difference is between section Buildup from bar 17 and section Drop from bar 33.");
    EXPECT_EQ (
        findings[1].evidence,
        "The energy gap is 0,350. Below 0,10, it counts as small here. 0 of 1 adjacent pairs are below it. In the "
        "later section, 1 track is added and 2 drop out.");
    EXPECT_EQ (findings[1].suggestion, "Keep the difference between the sections.");
}
