#include "Numbers/NumberRules.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <utility>
#include <vector>

using namespace tarnik;

/** Compares exactly, telling -0 from +0 and taking every NaN as the same. */
static void expectSame (double actual, double expected)
{
    if (std::isnan (expected))
    {
        EXPECT_TRUE (std::isnan (actual)) << actual;
        return;
    }

    EXPECT_EQ (actual, expected);
    EXPECT_EQ (std::signbit (actual), std::signbit (expected));
}

TEST (NumberRules, RoundsHalvesUpAndKeepsTheSignOfZero)
{
    for (const auto& [x, expected] : { std::pair { 2.5, 3.0 },
                                       { -2.5, -2.0 },
                                       { 0.49999999999999994, 0.0 },
                                       { 0.5, 1.0 },
                                       { -0.5, -0.0 },
                                       { -0.50000001, -1.0 },
                                       { -0.0, -0.0 },
                                       { -INFINITY, -INFINITY },
                                       { NAN, NAN } })
    {
        SCOPED_TRACE (x);
        expectSame (jsRound (x), expected);
    }
}

TEST (NumberRules, SnapsBarsToPhraseStarts)
{
    const std::vector bars { -5, 0, 1, 2, 3, 4, 6, 7, 9 };
    std::vector<int> starts;
    std::transform (bars.begin(), bars.end(), std::back_inserter (starts), roundToPhraseStart);

    EXPECT_EQ (starts, (std::vector { 1, 1, 1, 1, 5, 5, 5, 9, 9 }));
}

TEST (NumberRules, ComparesZerosBySignAndPassesNanOn)
{
    struct Case
    {
        double a, b, larger, smaller;
    };

    for (const auto& [a, b, larger, smaller] : { Case { 1.0, 2.0, 2.0, 1.0 },
                                                 { -0.0, 0.0, 0.0, -0.0 },
                                                 { 1.0, NAN, NAN, NAN },
                                                 { -INFINITY, NAN, NAN, NAN } })
    {
        SCOPED_TRACE (testing::Message() << a << ", " << b);
        expectSame (jsMax (a, b), larger);
        expectSame (jsMax (b, a), larger);
        expectSame (jsMin (a, b), smaller);
        expectSame (jsMin (b, a), smaller);
    }

    expectSame (jsMaxOf ({}), -INFINITY);
    expectSame (jsMaxOf (std::vector { -3.0f, -1.5f, -2.0f }), -1.5);
    expectSame (jsMaxOf (std::vector { 1.0f, NAN, 2.0f }), NAN);

    expectSame (orZero (-0.0), 0.0);
    expectSame (orZero (NAN), NAN);
    EXPECT_FALSE (isNonZero (-0.0));
    EXPECT_TRUE (isNonZero (NAN));
}

TEST (NumberRules, SortsNanLastInBothDirections)
{
    std::vector<double> values { NAN, 2.0, -INFINITY, NAN, 3.0 };

    std::sort (values.begin(), values.end(), lessNanLast);
    EXPECT_EQ (std::vector (values.begin(), values.begin() + 3), (std::vector<double> { -INFINITY, 2.0, 3.0 }));

    std::sort (values.begin(), values.end(), greaterNanLast);
    EXPECT_EQ (std::vector (values.begin(), values.begin() + 3), (std::vector<double> { 3.0, 2.0, -INFINITY }));
}

TEST (NumberRules, TakesLogarithmsToTheLastBit)
{
    // The first four differ in their last bit when the multiply-adds are not fused.
    for (const auto& [x, expected] : { std::pair { 1.398, 0.33504264381161847 },
                                       { 5.578, 1.7188302892052973 },
                                       { 1.23, 0.20701416938432612 },
                                       { 5.45, 1.6956156086751526 },
                                       { 1.0, 0.0 },
                                       { 0.0, -INFINITY },
                                       { -1.0, NAN },
                                       { INFINITY, INFINITY },
                                       { NAN, NAN } })
    {
        SCOPED_TRACE (x);
        expectSame (jsLog (x), expected);
    }

    expectSame (jsLog10 (0.353), -0.45222529461217742);
    expectSame (jsLog10 (1000.0), 3.0);
    expectSame (jsLog10 (-0.0), -INFINITY);
    expectSame (jsLog10 (-1.0), NAN);

    for (auto x = 1e-310; x < INFINITY; x *= 1.1)
    {
        EXPECT_DOUBLE_EQ (jsLog (x), std::log (x));
        EXPECT_DOUBLE_EQ (jsLog10 (x), std::log10 (x));
    }
}

TEST (NumberRules, GivesLevelsInDecibels)
{
    expectSame (levelToDb (0.0), -240.0);
    EXPECT_NEAR (levelToDb (0.5), -6.0206, 1e-4);
    EXPECT_GT (levelToDb (1.0), 0.0);
    expectSame (levelToDb (-0.1), NAN);
}
