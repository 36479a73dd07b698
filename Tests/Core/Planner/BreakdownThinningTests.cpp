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
    material.addTrack ("harm", "Pad", playsAlways());
    material.input.sectionRows = { { "Intro", 1, 16, 0.2 },
                                   { "Breakdown", 49, 64, 0.2 },
                                   { "Breakdown", 80, 88, 0.2 },
                                   { "breakdown 2", 105, 128, 0.2 } };

    auto sections = makeSections ({ { "drop", 44 }, { "breakdown", 44 }, { "drop", 12 }, { "breakdown", 28 } });
    const auto thin = [&] (int level, const BarRange& silentPad = { 1, 0 })
    {
        auto state = material.startBuild();
        state.breakdownStart = 88;
        state.breakdownBars = 8;
        state.outroStart = 113;
        state.lanes[3].silenceFrom (silentPad.firstBar, silentPad.lastBar);
        thinBreakdowns (material.input, sections, addRoleIndex (material.input), material.context, level, state);
        return outcomeOf (state);
    };

    EXPECT_EQ (thin (1),
               "1-40 65-104 113-128\n1-40 46-48 65-104 113-128\n1-56\n1-128\n"
               "good | Breakdowns thinned out | Kick and drums drop out in 2 breakdowns: bars 49 to 64, bars 105 to "
               "112. Percussion keeps the pulse.\n");

    // What the version has no breakdown for stays.
    sections = makeSections ({ { "drop", 48 }, { "breakdown", 12 }, { "drop", 68 } });
    EXPECT_EQ (
        thin (2),
        "1-40 61-128\n1-40 46-48 61-128\n1-48 49-56x0.5\n1-128\n"
        "good | Breakdowns thinned out | Kick and drums drop out in 1 breakdown: bars 49 to 60. Percussion plays "
        "at half volume.\n");
    EXPECT_EQ (thin (2, { 57, 57 }), "1-40 47-128\n1-40 46-128\n1-56\n1-56 58-128\n") << "bar 57 would be silent";

    material.context.isLoop = true;
    EXPECT_EQ (thin (2), "1-40 47-128\n1-40 46-128\n1-56\n1-128\n");
}
