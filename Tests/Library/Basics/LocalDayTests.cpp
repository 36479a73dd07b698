#include "Basics/LocalDay.h"

#include <gtest/gtest.h>

TEST (LocalDay, BeginsAtMidnight)
{
    EXPECT_EQ (startOfLocalDay ({ 2025, 2, 4, 23, 59, 58, 7 }), juce::Time (2025, 2, 4, 0, 0));
}
