#include "Planner/BreakdownThinning.h"

#include "Planner/TrackRoles.h"
#include "PlannerMaterial.h"

#include <gtest/gtest.h>

using namespace tarnik;

TEST (BreakdownThinning, ThinsTheBreakdownsThatTheRulesLeftAlone)
{
    PlannerMaterial material (128);
    material.addTrack ("kick", "Kick", playsIn ({ { 1, 40 }, { 47, 128 } }));
    material.addTrack ("drums", "Drums", playsIn ({ { 1, 40 }, { 46, 128 } }));
    material.addTrack ("perc", "Shaker", playsIn ({ { 1, 56 } }));
    material.input.sectionRows = { { "Intro", 1, 16, 0.2 },
                                   { "Breakdown", 49, 64, 0.2 },
                                   { "Breakdown", 80, 88, 0.2 },
                                   { "breakdown 2", 105, 128, 0.2 } };

    const auto thin = [&] (int level)
    {
        auto state = material.startBuild();
        state.breakdownStart = 88;
        state.breakdownBars = 8;
        state.outroStart = 113;
        thinBreakdowns (material.input, addRoleIndex (material.input), material.context, level, state);
        return outcomeOf (state);
    };

    EXPECT_EQ (thin (1),
               "1-40 65-104 113-128\n1-40 46-48 65-104 113-128\n1-56\n"
               "good | Breakdowns thinned out | Kick and drums drop out in 2 breakdowns: bars 49 to 64, bars 105 to "
               "112. Percussion keeps the pulse.\n");

    material.input.sectionRows = { { "Breakdown", 49, 64, 0.2 } };
    EXPECT_EQ (
        thin (2),
        "1-40 65-128\n1-40 46-48 65-128\n1-48 49-56x0.5\n"
        "good | Breakdowns thinned out | Kick and drums drop out in 1 breakdown: bars 49 to 64. Percussion plays "
        "at half volume.\n");

    material.context.isLoop = true;
    EXPECT_EQ (thin (2), "1-40 47-128\n1-40 46-128\n1-56\n");
}
