#include "Analysis/BeatFeatures.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace tarnik;

TEST (BeatFeatures, PointsAtTheBeatWhereATrackEnters)
{
    // The track plays on the beats 6 to 9 of every 8, counted from 0, and always begins with an onset.
    TrackEnvelope envelope;
    envelope.rms.resize (640);
    envelope.flux.resize (640);

    for (std::size_t frame = 0; frame < 640; ++frame)
        if (frame % 80 >= 60 || frame % 80 < 20)
            envelope.rms[frame] = 0.5f;

    for (std::size_t frame = 59; frame < 640; frame += 80)
        envelope.flux[frame] = 0.5f;

    const auto features = beatFeatures (envelope, 10, 0);
    ASSERT_EQ (features.toggle.size(), 63u);
    EXPECT_EQ (std::vector (features.toggle.begin(), features.toggle.begin() + 8),
               (std::vector { 1., 0., 1., 0., 0., 0., 1., 0. }));
    EXPECT_EQ (std::vector (features.onset.begin(), features.onset.begin() + 8),
               (std::vector { 0., 0., 0., 0., 0., 0., 1., 0. }));
    EXPECT_EQ (features.previousOnset[7], 1);

    const auto scores = trackPhaseScores (features);
    EXPECT_EQ (std::max_element (scores.begin(), scores.end()) - scores.begin(), 2);
    EXPECT_GT (downbeatConfidence (scores), 0.5);
    EXPECT_EQ (downbeatConfidence ({ 0.3, 0.3, 0.3, 0.3 }), 0);
}
