#include "Projects/AbletonXml.h"

#include <gtest/gtest.h>

TEST (AbletonXml, WritesNumbersWithoutSpareZeros)
{
    for (const auto& [number, text] : std::vector<std::pair<double, const char*>> { { 4.5, "4.5" },
                                                                                    { 100, "100" },
                                                                                    { 0.1234567, "0.123457" },
                                                                                    { -0.0000001, "0" },
                                                                                    { -2, "-2" } })
        EXPECT_EQ (abletonNumberText (number), text);
}
