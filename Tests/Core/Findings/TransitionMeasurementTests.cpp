#include "Findings/BoundaryPreparations.h"
#include "Findings/SectionTransitions.h"

#include <gtest/gtest.h>

using namespace tarnik;

TEST (BoundaryPreparations, ComparesTheLastBarWithTheRestOfThePiece)
{
    // Bar 4 drops the kick before the drop; bars 9 and 10 are too few to tell anything.
    const std::vector<BarPreparation> bars { { 0.8, 0.2, 0.1 }, { 1.0, 0.4, 0.1 }, { 0.9, 0.3, 0.4 }, { 0.1, 0.3, 0.1 },
                                             { 1.0, 0.5, 0.0 }, { 1.0, 0.5, 0.0 }, { 1.0, 0.5, 0.0 }, { 1.0, 0.5, 0.0 },
                                             { 1.0, 0.5, 0.0 }, { 1.0, 0.5, 0.0 }, { 1.0, 0.5, 0.0 } };
    const std::vector<SectionSummary> sections { { "Buildup", 1, 4, 0 },
                                                 { "Drop", 5, 8, 0 },
                                                 { "Break", 9, 10, 0 },
                                                 { "Outro", 11, 11, 0 } };

    const auto preparations = measurePreparation (sections, bars, true);

    ASSERT_EQ (preparations.size(), 2u);
    const auto& drop = preparations[0];
    EXPECT_EQ (drop.bar, 5);
    EXPECT_NEAR (drop.kickChange.value, -0.8, 1e-12);
    EXPECT_NEAR (drop.onsetRise, 0, 1e-12);
    EXPECT_NEAR (drop.effectRise, 0.2, 1e-12); // bar 3, one bar before the last, rises
    EXPECT_TRUE (drop.prepared);

    // The other bars lie -0.1, 0, 0, 0, 0 and 0.1 below their section's kick, and the fifth of these six counts.
    EXPECT_NEAR (drop.kickThreshold.value, 0, 1e-12);
    EXPECT_EQ (preparations[1].toLabel, "Break");
    EXPECT_FALSE (preparations[1].prepared);
    EXPECT_EQ (preparations[1].strength, 0);

    const auto withoutKick = measurePreparation (sections, bars, false);
    EXPECT_FALSE (withoutKick[0].kickChange.has);
    EXPECT_FALSE (withoutKick[0].kickThreshold.has);
}

TEST (BoundaryPreparations, PicksTheChangeWorthTalkingAbout)
{
    std::vector<BoundaryPreparation> changes (7);

    for (std::size_t i = 0; i < changes.size(); ++i)
    {
        changes[i].bar = (int) i;
        changes[i].fromLabel = i == 2 ? "Drop" : "Intro";
        changes[i].toLabel =
            std::vector { "Outro (no beat)", "Buildup", "Drop", "Breakdown", "Drop", "Drop", "Drop" }[i];
        changes[i].strength = std::vector { 0.1, 0.2, 0.1, 0.3, 0.9, 0.8, 0.8 }[i];
    }

    EXPECT_EQ (pickPreparationToShow (changes, false)->bar, 0);

    for (const auto expected : { 5, 6, 4, 3, 2, 1, 0 })
    {
        const auto* shown = pickPreparationToShow (changes, true);
        EXPECT_EQ (shown->bar, expected);
        changes[(std::size_t) shown->bar].prepared = true;
    }

    EXPECT_EQ (pickPreparationToShow (changes, true)->bar, 0); // the weakest once all are prepared
    EXPECT_EQ (pickPreparationToShow ({}, true), nullptr);
}

TEST (SectionTransitions, JoinsEqualNeighboursAndLooksUpTheStatistics)
{
    const std::vector<SectionSummary> sections { { "Drop", 1, 8, 0 },
                                                 { "Drop", 9, 16, 0 },
                                                 { "Breakdown", 17, 24, 0 },
                                                 { "Bridge", 25, 32, 0 },
                                                 { "Breakdown", 33, 40, 0 } };

    const auto transitions = sectionTransitions (sections, Vocabulary::Electronic);

    ASSERT_EQ (transitions.size(), 3u);
    EXPECT_EQ (transitions[0].fromStartBar, 1);
    EXPECT_EQ (transitions[0].fromEndBar, 16);
    EXPECT_EQ (transitions[0].toStartBar, 17);
    EXPECT_TRUE (transitions[0].known);
    EXPECT_EQ (transitions[0].probability, 0.5546);
    EXPECT_EQ (transitions[0].fromCaseCount, 3545);
    EXPECT_EQ (transitions[0].corpusSize, 1423);
    EXPECT_FALSE (transitions[1].known);
    EXPECT_EQ (transitions[2].fromCaseCount, 0);

    EXPECT_EQ (sectionTransitions (std::vector<SectionSummary> { { "Bridge", 1, 8, 0 }, { "Chorus", 9, 16, 0 } },
                                   Vocabulary::Rock)[0]
                   .fromCaseCount,
               92);
}
