#include "Rows/FindingNumbers.h"

#include <gtest/gtest.h>

TEST (FindingNumbers, GetTwoDecimalsAtMost)
{
    for (const auto& [text, expected] :
         { std::pair { "gap 0.1049 and -0.0049, bar 12.5", "gap 0.10 and 0.00, bar 12.5" },
           { "Größe -1.2345, 0,850, 9.996.", "Größe -1.23, 0,850, 10.00." },
           { "", "" } })
        EXPECT_EQ (tidyFindingNumbers (juce::String::fromUTF8 (text)), juce::String::fromUTF8 (expected));
}
