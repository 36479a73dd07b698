#include "Gestures/SweepLanes.h"

#include "GestureMaterial.h"

#include <gtest/gtest.h>

#include <set>

using namespace tarnik::gestures;

TEST (SweepLanes, GoEasyOnTheMelodyAndHardOnTheRhythm)
{
    GestureMaterial material (16);
    material.addTrack ("kick", hum (0.5));
    material.addTrack ("harm", hum (0.3));
    material.addTrack ("vocal", hum (0.3));
    material.addTrack ("fx", hum (0.2));
    material.addTrack ("harm", hum (0.9));
    material.lanes.back().silenceFrom (2, 9);

    FilterSweep sweep { 1, 8, 1, 100, 0.1, {} };
    std::vector<std::string> notes;
    EXPECT_TRUE (chooseSweepLanes (material.input(), sweep, 0, notes));
    EXPECT_TRUE (notes.empty());

    const std::vector<SweepLane> expected { { 0, 0.25, 1 }, { 1, 0.45, 0.85 }, { 2, 0.65, 0.5 }, { 3, 0.45, 0.85 } };
    ASSERT_EQ (sweep.lanes.size(), expected.size()) << "a track that is silent gets no lane";

    for (std::size_t i = 0; i < expected.size(); ++i)
    {
        EXPECT_EQ (sweep.lanes[i].track, expected[i].track);
        EXPECT_EQ (sweep.lanes[i].peak, expected[i].peak);
        EXPECT_EQ (sweep.lanes[i].depth, expected[i].depth);
        EXPECT_TRUE (sweep.lanes[i].on);
    }

    std::set<double> kickPeaks;

    for (std::uint64_t seed = 1; seed < 20; ++seed)
    {
        chooseSweepLanes (material.input(), sweep, seed, notes);
        kickPeaks.insert (sweep.lanes.front().peak);
    }

    EXPECT_EQ (kickPeaks, (std::set { 0.25, 0.35 }));
}

TEST (SweepLanes, RhythmAloneCarriesNoSweep)
{
    GestureMaterial material (12);
    material.addTrack ("bass", hum (0.5));

    FilterSweep sweep { 5, 4, 1, 100, 0.1, {} };
    std::vector<std::string> notes;

    EXPECT_FALSE (chooseSweepLanes (material.input(), sweep, 0, notes));
    EXPECT_EQ (sweep.lanes.size(), 1u);
    EXPECT_EQ (notes, std::vector<std::string> { "bar 9: sweep without carrier" });
}
