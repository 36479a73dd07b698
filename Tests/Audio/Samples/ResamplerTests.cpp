#include "Samples/Resampler.h"

#include <cmath>
#include <gtest/gtest.h>
#include <numbers>

static std::vector<double> sine (double frequency, double sampleRate, std::size_t length)
{
    std::vector<double> samples (length);
    for (std::size_t i = 0; i < length; ++i)
        samples[i] = std::sin (2 * std::numbers::pi * frequency * static_cast<double> (i) / sampleRate);
    return samples;
}

static double largestDifference (const std::vector<double>& a, const std::vector<double>& b, std::size_t margin)
{
    double largest = 0;
    for (auto i = margin; i + margin < std::min (a.size(), b.size()); ++i)
        largest = std::max (largest, std::abs (a[i] - b[i]));
    return largest;
}

TEST (Resampler, KeepsWhatTheAnalysisHearsAndDropsWhatWouldAlias)
{
    for (const auto rate : { 8000.0, 22050.0, 32000.0, 44100.0, 44100.5, 48000.0, 96000.0, 192000.0 })
    {
        SCOPED_TRACE (rate);
        const auto length = static_cast<std::size_t> (rate);
        const auto tone = resampleTo22050 (sine (1000, rate, length), rate);
        EXPECT_EQ (tone.size(), std::floor (static_cast<double> (length) * 22050 / rate));
        EXPECT_LT (largestDifference (tone, sine (1000, 22050, tone.size()), 200), 0.001);

        if (rate < 44100)
            continue;

        const std::vector<double> silence (tone.size());
        EXPECT_LT (largestDifference (resampleTo22050 (sine (16000, rate, length), rate), silence, 200), 0.001);
    }
}

TEST (Resampler, KeepsTheLevelUpToBothEnds)
{
    for (const auto rate : { 11025.0, 44100.0, 48000.0 })
        for (const auto length : { 1, 2, 70, 30000 })
            for (const auto sample : resampleTo22050 (std::vector<double> (length, 0.5), rate))
                ASSERT_NEAR (sample, 0.5, 1e-12) << rate << " Hz, " << length << " samples";
}

TEST (Resampler, GivesTheSameForASignalInPieces)
{
    const auto signal = sine (440, 48000, 10000);
    Resampler resampler (48000);
    std::vector<double> output;
    for (std::size_t start = 0, length = 1; start < signal.size(); start += length, length = length * 3 % 1009)
        resampler.process (std::span (signal).subspan (start, std::min (length, signal.size() - start)), output);
    resampler.finish (output);

    EXPECT_EQ (output, resampleTo22050 (signal, 48000));
}

TEST (Resampler, StopsWhenCancelled)
{
    const std::atomic<bool> cancelled = true;
    EXPECT_TRUE (resampleTo22050 (std::vector<double> (44100), 44100, &cancelled).empty());
}

TEST (Resampler, AveragesCurvesOfDifferentLengths)
{
    EXPECT_EQ (averageCurves ({ { 1, 2, 3 }, { 3 }, {} }), (std::vector<float> { 4 / 3.0f, 2 / 3.0f, 1 }));
    EXPECT_TRUE (averageCurves ({}).empty());
}
