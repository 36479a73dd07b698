#include "Analysis/DownbeatScoring.h"

#include <gtest/gtest.h>

using namespace tarnik;

TEST (DownbeatScoring, RanksByTheKicksAtBarStarts)
{
    std::vector<TempoCandidate> candidates (4);
    const std::vector qualities { 2.0, 4.0, 3.0, 4.0 };

    for (std::size_t i = 0; i < 4; ++i)
    {
        candidates[i].barPhase = static_cast<std::int64_t> (i);
        candidates[i].gridQuality = qualities[i];
    }

    rankCandidates (candidates);

    std::vector<std::int64_t> order;
    for (const auto& candidate : candidates)
        order.push_back (candidate.barPhase);

    EXPECT_EQ (order, (std::vector<std::int64_t> { 1, 3, 2, 0 }));

    // The music tells where the bars of the best tempo begin, whatever the kicks say.
    candidates[2].isBarOne = candidates[3].isBarOne = true;
    candidates[2].rawBpm = 90;
    rankCandidates (candidates);
    EXPECT_EQ (candidates[0].barPhase, 0);
}
