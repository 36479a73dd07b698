#include "Gestures/SweepFilter.h"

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
    std::vector<float> response (20000);
    response[0] = 1;
    processButterworth4 (filter, state, response);
    std::complex<double> sum;

    for (std::size_t i = 0; i < response.size(); ++i)
        sum += static_cast<double> (response[i])
               * std::polar (1.0, -std::numbers::pi * frequency * static_cast<double> (i));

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
            EXPECT_NEAR (measureGain (makeButterworth4Kind0 (cutoff), frequency), 1 / std::sqrt (1 + ratio), 1e-6);
            EXPECT_NEAR (measureGain (makeButterworth4Kind1 (cutoff), frequency),
                         std::sqrt (ratio / (1 + ratio)),
                         1e-6);
        }

    EXPECT_NEAR (measureGain (makeButterworth4Kind0 (2), 0), 1, 1e-6) << "a cutoff beyond the range is moved into it";
    EXPECT_NEAR (measureGain (makeButterworth4Kind1 (-1), 0.5), 1, 1e-4);
}

TEST (SweepFilter, GlidesWithoutClicksAndFallsSilent)
{
    std::vector<float> samples (40 * 510, 1.0f);
    std::fill (samples.begin() + 20 * 510, samples.end(), 0.0f);
    Butterworth4State state;

    for (std::size_t block = 0; block < 40; ++block)
        processButterworth4 (makeButterworth4Kind0 (0.9 - 0.02 * static_cast<double> (block)),
                             state,
                             std::span (samples).subspan (block * 510, 510));

    for (std::size_t i = 510; i < 20 * 510; ++i)
        ASSERT_NEAR (samples[i], 1, 1e-5) << i;

    EXPECT_EQ (state.bands, Butterworth4State().bands);
}
