#include "Analysis/DownbeatScoring.h"

#include <gtest/gtest.h>

using namespace tarnik;

TEST (DownbeatScoring, WeighsTracksByRoleAndName)
{
    struct Case
    {
        const char *role, *name;
        double weight;
    };

    for (const auto& [role, name, weight] : { Case { "off", "Crash", 0 },
                                              { "fx", "Noise", 2.5 },
                                              { "perc", "CRASH FX", 2.5 },
                                              { "harm", "Pad", 2 },
                                              { "kick", "Kick", 1 },
                                              { "drums", "Drums", 1 },
                                              { "drums", "Clap Loop", 0.5 },
                                              { "drums", "snr top", 0.5 },
                                              { "drums", "snr_top", 1 },
                                              { "other", "Snare", 0 } })
    {
        AnalysisTrack track;
        track.role = role;
        track.name = name;
        EXPECT_EQ (roleWeight (track), weight) << role << ", " << name;
    }
}

TEST (DownbeatScoring, PointsAtTheBeatWhereATrackEnters)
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

TEST (DownbeatScoring, RanksByTheKicksAtBarStarts)
{
    std::vector<TempoCandidate> candidates (4);
    const std::vector qualities { 2.0, 4.0, 3.0, 4.0 };

    for (std::size_t i = 0; i < 4; ++i)
    {
        candidates[i].barPhase = static_cast<std::int64_t> (i);
        candidates[i].gridQuality = qualities[i];
        candidates[i].score = static_cast<double> (i);
    }

    rankCandidates (candidates);

    std::vector<std::int64_t> order;
    for (const auto& candidate : candidates)
        order.push_back (candidate.barPhase);

    EXPECT_EQ (order, (std::vector<std::int64_t> { 1, 3, 2, 0 }));
    EXPECT_TRUE (candidates[0].chosen && ! candidates[1].chosen);
    EXPECT_EQ (candidates[0].margin, 0);
    EXPECT_EQ (candidates[1].normScore, 1);
    EXPECT_EQ (candidates[1].normContrast, 0.5);

    std::vector<TempoCandidate> single (1);
    rankCandidates (single);
    EXPECT_EQ (single[0].margin, 1);
}
