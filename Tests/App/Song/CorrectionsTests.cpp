#include "Song/Corrections.h"

#include <gtest/gtest.h>

TEST (Corrections, OfEarlierVersionsCountBarOneFromABeat)
{
    const auto stored = juce::JSON::parse (R"({ "bpm": 120, "gridPhase": -0.25, "downbeat": 1 })");
    const auto grid = readCorrections (stored).grid;
    ASSERT_TRUE (grid);
    EXPECT_EQ (grid->barOne, 0.25);
}
