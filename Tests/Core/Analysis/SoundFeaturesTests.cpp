#include "Analysis/SoundFeatures.h"

#include "TestSignals.h"

#include <gtest/gtest.h>

using namespace tarnik::measure;

TEST (SoundFeatures, TellLowFromBrightSounds)
{
    const auto low = soundRoleFeatures (steadySine (60, 2), 0, 44100);
    EXPECT_GT (low.lowShare, 0.99);
    EXPECT_LT (low.brightness, 0.02);

    const auto bright = soundRoleFeatures (steadySine (5512.5, 2), 0, 44100);
    EXPECT_LT (bright.lowShare, 1e-6);
    EXPECT_NEAR (bright.brightness, 0.5, 1e-3);
}

TEST (SoundFeatures, SumTheRisesOfTheLevel)
{
    // Two bursts of eight blocks at levels 0.5 and 0.25, outside of which it is silent.
    std::vector<float> signal (12800);
    std::fill_n (signal.begin() + 1600, 800, 0.5f);
    std::fill_n (signal.begin() + 6400, 800, -0.25f);

    EXPECT_DOUBLE_EQ (soundRoleFeatures (signal, 0, 12800).rise, 0.75);
}

TEST (SoundFeatures, TakeSamplesOutsideTheSignalAsSilence)
{
    const std::vector signal (100, 1.0f);

    EXPECT_DOUBLE_EQ (soundRoleFeatures (signal, -28, 100).rise, 1.0);
    EXPECT_GT (soundRoleFeatures (signal, 0, 100).lowShare, 0.5);

    const auto silence = soundRoleFeatures (signal, 200, 300);
    EXPECT_EQ (silence.lowShare, 0);
    EXPECT_EQ (silence.brightness, 0);
    EXPECT_EQ (silence.rise, 0);
}
