#include "Shelf/HandPlan.h"

#include "Planner/GenreTemplates.h"
#include "Shelf/ShelfBuilder.h"

#include <gtest/gtest.h>

#include <numeric>

using Lengths = std::vector<int>;

TEST (HandPlan, CountsOnlyForWhatItWasDrawnFor)
{
    auto templateRecord = tarnik::builtInTemplateByKey ("techno");
    Choices choices;
    const auto context = [&] (const char* key = "techno") { return handPlanContextFor (key, templateRecord, choices); };
    const HandPlan plan { { 20, 12 }, context() };

    EXPECT_EQ (handPlanForTemplate (plan, context()), (Lengths { 20, 12 }));
    EXPECT_EQ (handPlanResetReason (plan, context ("trance")), "template");
    EXPECT_EQ (handPlanResetReason ({}, context ("trance")), "") << "nothing was drawn";

    choices.genre.customKey = "genre:1";
    EXPECT_EQ (handPlanResetReason (plan, context()), "genre");
    choices.genre = {};
    choices.proposal.targetBars = 64;
    EXPECT_EQ (handPlanResetReason (plan, context()), "target length");
    choices.proposal = {};
    choices.proposal.fillsBeforeDrops = false;
    EXPECT_EQ (handPlanResetReason (plan, context()), "");
    templateRecord.sections.back().bars += 4;
    EXPECT_EQ (handPlanResetReason (plan, context()), "template sections");
    EXPECT_TRUE (handPlanForTemplate (plan, context()).empty());
}

TEST (HandPlan, MovesABoundaryAtTheCostOfItsNeighbour)
{
    const auto& templateRecord = tarnik::builtInTemplateByKey ("techno");
    tarnik::ArrangementVersion version;
    version.bars = 128;
    version.sections = fittedSectionsFor (templateRecord, 128);
    const auto& second = version.sections[1];
    const auto start = second.startBar;

    const auto move = moveBoundary (version.sections, 1, start + 4);
    ASSERT_EQ (move.lengths.size(), version.sections.size());
    EXPECT_EQ (move.lengths[0], version.sections[0].bars + 4);
    EXPECT_EQ (move.lengths[1], second.bars - 4);
    EXPECT_EQ (std::accumulate (move.lengths.begin(), move.lengths.end(), 0), 128);

    EXPECT_EQ (moveBoundary (version.sections, 1, second.endBar - 3).lengths[1], 4);
    EXPECT_EQ (moveBoundary (version.sections, 1, 4).refusal,
               "3 | " + juce::String (second.endBar - 3) + " bars is under four");
    EXPECT_TRUE (moveBoundary (version.sections, 0, 9).refusal.startsWith ("boundary 0 outside "));
    EXPECT_TRUE (moveBoundary (version.sections, 99, 9).lengths.empty());

    version.sections[1].startBar += 4;
    EXPECT_TRUE (movedBoundaryStarts (version, templateRecord).empty()) << "the version used no drawn lengths";
    version.handLengthsStatus = tarnik::HandPlanUse::exact;
    EXPECT_EQ (movedBoundaryStarts (version, templateRecord), Lengths { start + 4 });
}
