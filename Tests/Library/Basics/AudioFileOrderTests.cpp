#include "Basics/AudioFileOrder.h"

#include <gtest/gtest.h>

TEST (AudioFileOrder, ComparesNumbersByTheirValue)
{
    const juce::File second ("/z/Take 2.wav"), tenth ("/a/Take 10.wav");
    EXPECT_TRUE (audioFileOrder (second, tenth));
    EXPECT_FALSE (audioFileOrder (tenth, second));
    EXPECT_FALSE (audioFileOrder (second, second));
}
