#include "Analysis/TrackPauses.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace tarnik;

TEST (TrackPauses, AreLongerThanConsonants)
{
    std::vector<float> samples (4 * 22050, 0.5f);
    std::fill_n (samples.begin() + 22050, 4410, 0.1f); // for 200 ms
    std::fill_n (samples.begin() + 44100, 882, 0.0f); // for 40 ms

    const auto pauses = findPauses (samples, 2, 0.5, 0.6);
    ASSERT_EQ (pauses.size(), 3u);
    EXPECT_NEAR (pauses[0].end, 0.75, 0.002) << "bar 1 begins half a second after the sound";
    EXPECT_NEAR (pauses[1].start, 1.25, 0.002);
    EXPECT_NEAR (pauses[1].end, 1.35, 0.002);
    EXPECT_NEAR (pauses[2].start, 2.75, 0.002);
    EXPECT_NEAR (pauses[2].end, 4.75, 0.002);
}

TEST (TrackPauses, TellSingersFromSamplesInASequencer)
{
    for (const auto lateness : { 0u, 1000u })
    {
        std::vector<float> samples (16 * 22050);

        for (std::size_t sound = 0; sound < 16; ++sound)
            std::fill_n (samples.begin() + static_cast<std::ptrdiff_t> (sound * 22050 + sound % 4 / 3 * lateness),
                         5000,
                         0.5f);

        EXPECT_EQ (findPauses (samples, 2, 0, 0.5).size(), lateness == 0 ? 0u : 17u) << lateness;
    }
}
