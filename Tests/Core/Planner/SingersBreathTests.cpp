#include "Planner/SingersBreath.h"

#include "Numbers/NumberText.h"
#include "Planner/VersionClips.h"
#include "PlannerMaterial.h"

#include <gtest/gtest.h>

using namespace tarnik;

TEST (SingersBreath, PartsTheLinesBesideTheBarLine)
{
    PlannerMaterial material (10);
    material.context.secondsPerBar = 1;

    // Around bar 3, before words that lead into bar 5, in one of them, and behind a note that is held into bar 7.
    const std::vector<TrackPause> pauses { { -1, 1 }, { 2.8, 3.2 }, { 4.2, 4.6 }, { 4.8, 4.9 }, { 7.3, 7.7 } };

    for (const auto* role : { "vocal", "harm" })
        material.addTrack (role, role, playsAlways()).pauses = pauses;

    const auto describeChange = [&] (int bar)
    {
        auto entering = material.startBuild().lanes;
        auto leaving = entering;
        std::string text;

        for (std::size_t track = 0; track < 2; ++track)
        {
            entering[track].silenceFrom (1, bar - 1);
            leaving[track].silenceFrom (bar, 10);
        }

        for (const auto& lanes : { entering, leaving })
            for (const auto& breath : collectBreaths (material.input.tracks, lanes, material.context))
                text += material.input.tracks[breath.track].name + " at " + toFixed (breath.place, 2) + ", ";

        for (const auto& tail : collectTails (material.input, leaving, material.context))
            text += material.input.tracks[tail.track].name + " rings on, ";

        return text;
    };

    EXPECT_EQ (describeChange (3), "harm rings on, ");
    EXPECT_EQ (describeChange (5), "vocal at 4.45, vocal at 4.45, harm rings on, ");
    EXPECT_EQ (describeChange (7), "vocal at 7.45, vocal at 7.45, harm rings on, ");
    EXPECT_EQ (describeChange (9), "vocal rings on, harm rings on, ");

    const auto atEnd = [&] (int bar)
    { return findBreath (material.input.tracks[0], bar, material.context, 0).value_or (9); };
    EXPECT_EQ (atEnd (1), 0) << "not before the song";
    EXPECT_EQ (atEnd (3), 0);
    EXPECT_NEAR (atEnd (5), -0.55, 0.001);
    EXPECT_EQ (atEnd (7), 9) << "not behind the version";
}
