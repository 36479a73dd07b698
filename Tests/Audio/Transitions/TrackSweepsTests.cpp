#include "Transitions/TrackSweeps.h"

#include <gtest/gtest.h>

#include <cmath>

using tarnik::gestures::Gestures;

static const ClipTiming timing { 11025, 0, 0, 22050 };

/** The loudest sample from one on, over a tenth of a second. */
static float peakFrom (const std::vector<float>& signal, std::size_t start)
{
    const auto first = signal.begin() + static_cast<std::ptrdiff_t> (start);
    return *std::max_element (first, first + 2205);
}

TEST (TrackSweeps, CloseAndOpenAgainBeforeTheDrop)
{
    std::vector<float> tone;
    for (int i = 0; i < 6 * 11025; ++i)
        tone.push_back (std::sin (static_cast<float> (i) * 0.5f)); // 1755 Hz

    Gestures gestures;
    gestures.sweeps = { { 2, 4, 1, 150, 0, { { 0, 0.5, 1, false }, { 0, 0.5, 1, true }, { 1, 0.5, 1, false } } } };

    auto filtered = tone;
    EXPECT_EQ (applyFilterSweepsMono (gestures, timing, 0, filtered), 1);
    EXPECT_NEAR (peakFrom (filtered, 0), 1, 0.01);
    EXPECT_NEAR (peakFrom (filtered, 11025), 1, 0.05);
    EXPECT_LT (peakFrom (filtered, 3 * 11025), 0.001);
    EXPECT_NEAR (peakFrom (filtered, 5 * 11025 - 2205), 1, 0.05);
    EXPECT_EQ (filtered.back(), tone.back());

    juce::AudioBuffer<float> stereo (2, static_cast<int> (tone.size()));
    for (int channel = 0; channel < 2; ++channel)
        stereo.copyFrom (channel, 0, tone.data(), stereo.getNumSamples());
    EXPECT_EQ (applyFilterSweeps (gestures, timing, 0, stereo), 1);
    for (int channel = 0; channel < 2; ++channel)
        EXPECT_TRUE (std::equal (filtered.begin(), filtered.end(), stereo.getReadPointer (channel)));

    // A signal that ends within the sweep hears the beginning of the same sweep.
    std::vector<float> shortTone (tone.begin(), tone.begin() + 30000);
    EXPECT_EQ (applyFilterSweepsMono (gestures, timing, 0, shortTone), 1);
    EXPECT_TRUE (std::equal (shortTone.begin(), shortTone.end(), filtered.begin()));

    auto untouched = tone;
    EXPECT_EQ (applyFilterSweepsMono (gestures, timing, 1, untouched), 0);
    const CancelFlag cancelled = std::make_shared<std::atomic<bool>> (true);
    EXPECT_EQ (applyFilterSweepsMono (gestures, timing, 0, untouched, cancelled), 0);
    EXPECT_EQ (untouched, tone);
}
