#include "Numbers/NumberText.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

using namespace tarnik;

TEST (NumberText, WritesFixedDecimalsRoundedOnTheExactValue)
{
    struct Case
    {
        double x;
        int digits;
        const char* expected;
    };

    for (const auto& [x, digits, expected] : { Case { 0.5, 0, "1" },
                                               { -2.5, 0, "-3" },
                                               { 0.125, 2, "0.13" },
                                               { 1.005, 2, "1.00" },
                                               { 9.995, 2, "9.99" },
                                               { 99.5, 0, "100" },
                                               { -9.99, 1, "-10.0" },
                                               { 125.0, 2, "125.00" },
                                               { -0.0, 2, "0.00" },
                                               { -0.001, 2, "-0.00" },
                                               { 1.5, -1, "2" },
                                               { 1e21, 1, "1000000000000000000000.0" },
                                               { NAN, 2, "NaN" },
                                               { -INFINITY, 2, "-Infinity" } })
        EXPECT_EQ (toFixed (x, digits), expected) << x;

    EXPECT_EQ (toFixed (-std::numeric_limits<double>::max(), 3).size(), 314u);
}

TEST (NumberText, RoundsToDecimals)
{
    EXPECT_EQ (roundToDecimals (126.31578947, 2), 126.32);
    EXPECT_EQ (roundToDecimals (-0.0625, 3), -0.063);
    EXPECT_EQ (roundToDecimals (-INFINITY, 3), -INFINITY);
    EXPECT_TRUE (std::isnan (roundToDecimals (NAN, 3)));
}

TEST (NumberText, WritesTheShortestTextThatReadsBack)
{
    struct Case
    {
        double x;
        const char* expected;
    };

    for (const auto& [x, expected] : { Case { 123.456, "123.456" },
                                       { 100.0, "100" },
                                       { -0.0, "0" },
                                       { 0.1 + 0.2, "0.30000000000000004" },
                                       { 0.000001, "0.000001" },
                                       { -0.00000015, "-1.5e-7" },
                                       { 123456789012345680000.0, "123456789012345680000" },
                                       { 1e21, "1e+21" },
                                       { 0x1p-24, "5.9604644775390625e-8" },
                                       { 5e-324, "5e-324" },
                                       { std::numeric_limits<double>::max(), "1.7976931348623157e+308" },
                                       { NAN, "NaN" },
                                       { -INFINITY, "-Infinity" } })
        EXPECT_EQ (numberToString (x), expected);
}
