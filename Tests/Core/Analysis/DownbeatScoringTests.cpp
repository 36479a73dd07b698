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

    // The music tells where the bars of the best tempo begin, whatever the kicks say.
    candidates[2].isBarOne = candidates[3].isBarOne = true;
    candidates[2].rawBpm = 90;
    rankCandidates (candidates);
    EXPECT_EQ (candidates[0].barPhase, 0);

    std::vector<TempoCandidate> single (1);
    rankCandidates (single);
    EXPECT_EQ (single[0].margin, 1);
}
