#include "Planner/TrackMaterial.h"

#include "PlannerMaterial.h"

#include <gtest/gtest.h>

using namespace tarnik;

TEST (TrackMaterial, GoesRoundInLoopsOnly)
{
    PlanContext context;
    context.sourceBars = 8;
    EXPECT_EQ (wrapSourceBar (9, context), 9);

    context.isLoop = true;
    for (const auto& [bar, expected] : { std::pair { -8, 8 }, { 0, 8 }, { 1, 1 }, { 8, 8 }, { 9, 1 } })
        EXPECT_EQ (wrapSourceBar (bar, context), expected) << bar;
}

TEST (TrackMaterial, OffersTheLoudestPassagesThatStartWithAPhrase)
{
    PlannerMaterial material (32);
    const auto& track = material.addTrack ("harm",
                                           "Pad",
                                           [] (int bar)
                                           {
                                               if (bar >= 9 && bar <= 16)
                                                   return 0.5;

                                               return bar >= 17 && bar <= 24 ? 0.2 : 0.0;
                                           });

    EXPECT_EQ (materialStarts (track, 8, 32), (std::vector { 9, 13, 5 }));
    EXPECT_EQ (materialStarts (track, 8, 15), (std::vector { 5 })) << "only passages that end within the bars";
    EXPECT_EQ (bestMaterialStart (track, 8, material.context), 9);
    EXPECT_EQ (bestMaterialStart (track, 33, material.context), -1);

    material.context.isLoop = true;
    EXPECT_EQ (bestMaterialStart (track, 33, material.context), 1);
}

TEST (TrackMaterial, FindsWhereATrackRises)
{
    PlannerMaterial material (24);
    const auto& riser = material.addTrack ("fx",
                                           "Riser",
                                           [] (int bar)
                                           {
                                               if (bar >= 5 && bar <= 8)
                                                   return 0.05 * (bar - 4);

                                               return bar >= 13 && bar <= 16 ? 0.1 * (bar - 12) : 0.0;
                                           });
    const auto& burst = material.addTrack ("fx", "Burst", playsIn ({ { 4, 4 } }));

    EXPECT_EQ (riseStarts (riser, 4, 24), (std::vector { 13, 5 }));
    EXPECT_EQ (riseStarts (burst, 4, 24), std::vector<int> {}) << "a single bar is no rise";
}

TEST (TrackMaterial, FindsTheLongestRuns)
{
    const std::vector<std::uint8_t> bars { 1, 0, 2, 3, 0, 1, 1, 0, 1 };

    EXPECT_EQ (longestRuns (bars), (std::vector<BarRun> { { 3, 2 }, { 6, 2 } }));
    EXPECT_EQ (longestRun (bars), (BarRun { 3, 2 }));
    EXPECT_EQ (longestRun ({}), (BarRun { 1, 0 }));
}

TEST (TrackMaterial, LiftsQuietPassagesTowardsTheMix)
{
    PlannerMaterial material (8);
    material.addTrack ("bass", "Bass", [] (int bar) { return bar <= 4 ? 0.3 : 0.0; });
    material.addTrack ("harm", "Pad", [] (int bar) { return bar <= 5 ? 0.4 : 0.0; });
    const auto mixLevel = medianMixLevel (material.input, material.context);
    EXPECT_NEAR (mixLevel, 0.5, 1e-6) << "silent bars don't count";

    const struct
    {
        double level;
        double expected;
    } cases[] { { 0, 1 }, { 0.05, 2.2 }, { 0.01, 3 }, { 0.3, 1 } };

    for (const auto& [level, expected] : cases)
    {
        const auto track = material.addTrack ("vocal", "Vox", playsAlways (level));
        EXPECT_NEAR (liftGain (track, 1, 4, mixLevel, material.context), expected, 1e-6) << level;
    }

    const auto peaky = material.addTrack ("vocal", "Vox", [] (int bar) { return bar == 2 ? 0.16 : 0.01; });
    EXPECT_NEAR (liftGain (peaky, 1, 4, mixLevel, material.context), 1.25, 1e-6) << "its loudest bar sets the limit";
}
