#include "Kit/QvxAnimatedValue.h"

#include <gtest/gtest.h>

TEST (QvxAnimatedValue, GlidesFastAtFirstAndEndsExactly)
{
    QvxAnimatedValue value;
    value.durationMs = 1000000; // so long that the test's own time doesn't count
    value.animateTo (1.5f, true);
    ASSERT_TRUE (value.running);

    value.startTime -= value.durationMs / 2;
    value.advance();
    EXPECT_NEAR (value.current, 0.9375f, 0.001f);
    EXPECT_TRUE (value.running);

    value.startTime -= value.durationMs;
    value.advance();
    EXPECT_EQ (value.current, 1.0f);
    EXPECT_FALSE (value.running);
}

TEST (QvxAnimatedValue, OnlyARealChangeRuns)
{
    QvxAnimatedValue value;
    value.animateTo (0.5f, false);
    EXPECT_EQ (value.current, 0.5f);
    EXPECT_FALSE (value.running);

    value.animateTo (0.5f, true);
    EXPECT_FALSE (value.running);
}
