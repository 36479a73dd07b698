#include "Planner/BorrowedMaterial.h"

#include "PlannerMaterial.h"

#include <gtest/gtest.h>

using namespace tarnik;

TEST (BorrowedMaterial, GoesRoundInLoopsOnly)
{
    PlanContext context;
    context.sourceBars = 8;
    EXPECT_EQ (wrapSourceBar (9, context), 9);

    context.isLoop = true;
    for (const auto& [bar, expected] : { std::pair { -8, 8 }, { 0, 8 }, { 1, 1 }, { 8, 8 }, { 9, 1 } })
        EXPECT_EQ (wrapSourceBar (bar, context), expected) << bar;
}

TEST (BorrowedMaterial, FillsGapsWithTheLoudestPassage)
{
    PlannerMaterial material (32);
    const auto& pad = material.addTrack ("harm", "Pad", playsIn ({ { 3, 4 }, { 17, 30 } }));
    auto lane = material.startBuild().lanes[0];

    auto fixed = material.context;
    fixed.allowMove = false;
    EXPECT_EQ (borrowMaterial (pad, lane, 1, 8, fixed), 0);

    EXPECT_EQ (borrowMaterial (pad, lane, 1, 8, material.context), 6);
    EXPECT_EQ (playedBars (lane), "1-8 17-30");
    EXPECT_EQ (std::vector (lane.sourceBars.begin(), lane.sourceBars.begin() + 8),
               (std::vector { 17, 18, 3, 4, 21, 22, 23, 24 }));
}
