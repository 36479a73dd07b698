#include "Song/Corrections.h"

#include <gtest/gtest.h>

TEST (Corrections, ShareBarOneWithEarlierVersions)
{
    // They count it from a beat.
    const auto stored = juce::JSON::parse (R"({ "bpm": 120, "gridPhase": -0.25, "downbeat": 1 })");
    const auto grid = readCorrections (stored).grid;
    ASSERT_TRUE (grid);
    EXPECT_EQ (grid->barOne, 0.25);
    EXPECT_EQ ((double) correctionsToJson ({ .grid = grid, .roles = {} })["gridPhase"], -0.25);
}
