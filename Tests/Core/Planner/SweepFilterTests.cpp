#include "Planner/SweepFilter.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <complex>
#include <numbers>
#include <vector>

using namespace tarnik::gestures;

/** How much the filter lets through of a frequency, which is a fraction of half the sample rate. */
static double measureGain (const Butterworth4& filter, double frequency)
{
    Butterworth4State state;
    std::complex<double> sum;

    for (auto i = 0; i < 20000; ++i)
        sum += processButterworth4 (filter, state, i == 0 ? 1.0 : 0.0)
               * std::polar (1.0, -std::numbers::pi * frequency * i);

    return std::abs (sum);
}

TEST (SweepFilter, HasTheButterworthResponse)
{
    const auto warp = [] (double frequency) { return std::tan (std::numbers::pi / 2 * frequency); };

    for (const auto cutoff : { 0.01, 0.3, 0.5, 0.9 })
        for (const auto frequency : { 0.0, 0.005, 0.3, 0.5, 0.99 })
        {
            SCOPED_TRACE (testing::Message() << "cutoff " << cutoff << ", frequency " << frequency);
            const auto ratio = std::pow (warp (frequency) / warp (cutoff), 8);
            EXPECT_NEAR (measureGain (makeButterworth4Kind0 (cutoff), frequency), 1 / std::sqrt (1 + ratio), 1e-9);
            EXPECT_NEAR (measureGain (makeButterworth4Kind1 (cutoff), frequency),
                         std::sqrt (ratio / (1 + ratio)),
                         1e-9);
        }

    EXPECT_NEAR (measureGain (makeButterworth4Kind0 (2), 0), 1, 1e-9) << "a cutoff beyond the range is moved into it";
    EXPECT_NEAR (measureGain (makeButterworth4Kind1 (-1), 0.5), 1, 1e-4);
}

TEST (SweepFilter, BlocksJoinAndFallSilent)
{
    std::vector<float> samples (20000);
    samples[100] = 1;
    auto inBlocks = samples;
    Butterworth4State state, stateInBlocks;
    const auto filter = makeButterworth4Kind0 (0.05);

    processButterworth4 (filter, state, samples);

    for (std::size_t start = 0; start < inBlocks.size(); start += 500)
        processButterworth4 (filter, stateInBlocks, std::span (inBlocks).subspan (start, 500));

    for (std::size_t i = 0; i < samples.size(); ++i)
        ASSERT_NEAR (samples[i], inBlocks[i], 1e-20) << i;

    EXPECT_EQ (stateInBlocks.first1, 0);
    EXPECT_EQ (stateInBlocks.second1, 0);
}
