#include "Planner/KickDrop.h"

#include "Planner/TrackRoles.h"
#include "PlannerMaterial.h"

#include <gtest/gtest.h>

#include <limits>

using namespace tarnik;

TEST (KickDrop, PausesTheKickBeforeTheLeastPreparedDrop)
{
    PlannerMaterial material (64);
    material.addTrack ("kick", "Kick", playsAlways());
    material.addTrack ("kick", "Kick 2", playsIn ({ { 1, 32 } }));
    material.addTrack ("bass", "Bass", playsAlways());
    material.addTrack ("perc", "Hat", playsAlways (0.001));
    material.input.transitionRows = {
        { 1, "Drop", false, 0 },         { 17, "Drop", false, std::numeric_limits<double>::infinity() },
        { 33, "Breakdown", false, 0.1 }, { 41, "Drop", true, 0.2 },
        { 49, "Drop", false, 1 },        { 57, "Drop", false, 1 },
        { 65, "Drop", false, 0.1 },      { 9, "Drop", false, 0.1 },
    };

    // The drop that the material has at bar 9 is none in the version.
    const auto sections = makeSections (
        { { "intro", 16 }, { "drop", 16 }, { "chorus", 8 }, { "drop", 8 }, { "drop", 8 }, { "drop", 8 } });
    const auto roles = addRoleIndex (material.input);
    auto state = material.startBuild();
    EXPECT_EQ (dropKickBeforeDrops (material.input, sections, roles, material.context, state), 48);
    EXPECT_EQ (outcomeOf (state),
               "1-47 49-64\n1-32\n1-64\n1-64\n"
               "good | Kick removed before drop at bar 48 | At 1:34, Kick drop out for one bar before the drop at bar "
               "49.\n");

    // The kick is silent there now: nothing is left to take away.
    EXPECT_EQ (dropKickBeforeDrops (material.input, sections, roles, material.context, state), 0);

    // With nothing but a quiet hat it stays.
    state = material.startBuild();
    state.lanes[2].silenceFrom (48, 48);
    EXPECT_EQ (dropKickBeforeDrops (material.input, sections, roles, material.context, state), 0);
    EXPECT_EQ (playedBars (state.lanes[0]), "1-64");

    material.context.isLoop = true;
    state = material.startBuild();
    EXPECT_EQ (dropKickBeforeDrops (material.input, sections, roles, material.context, state), 0);
}
