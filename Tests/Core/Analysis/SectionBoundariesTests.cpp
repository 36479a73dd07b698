#include "Analysis/BarSegments.h"
#include "Analysis/NoveltyCurve.h"
#include "Analysis/SectionBoundaries.h"

#include <algorithm>
#include <gtest/gtest.h>

using namespace tarnik::sections;

/** Bars whose only feature is their level. */
static std::vector<FeatureRecord> makeBars (const std::vector<std::pair<int, double>>& barsAndLevels)
{
    std::vector<FeatureRecord> bars;

    for (const auto& [count, level] : barsAndLevels)
    {
        for (auto i = 0; i < count; ++i)
        {
            auto& bar = bars.emplace_back();
            bar.bar = static_cast<int> (bars.size());
            bar.level = level;
            bar.levels = { level };
            bar.vector = { level };
        }
    }

    return bars;
}

TEST (SectionBoundaries, LieWhereTheSoundChanges)
{
    const auto bars = makeBars ({ { 8, 0.1 }, { 8, 0.9 } });
    const auto novelty2 = noveltyCurve (bars, 2);
    const auto novelty4 = noveltyCurve (bars, 4);
    const auto novelty8 = noveltyCurve (bars, 8);

    ASSERT_EQ (novelty8.size(), 17u);
    EXPECT_EQ (std::ranges::count (novelty8, 0.0f), 16);

    const auto boundaries = findBoundaries (bars, { novelty2, novelty4, novelty8 });
    ASSERT_EQ (boundaries.size(), 1u);
    EXPECT_EQ (boundaries[0].bar, 9);
    EXPECT_EQ (boundaries[0].peakBar, 9);
    EXPECT_EQ (boundaries[0].novelty2, 1);
    EXPECT_EQ (boundaries[0].novelty8, 1);
}

TEST (SectionBoundaries, NeedAPassageThatIsNotQuiet)
{
    auto bars = makeBars ({ { 16, 0.5 } });
    bars[8].vector = { 0.9 };
    const auto curve = noveltyCurve (bars, 2);

    EXPECT_EQ (std::ranges::max (curve), 1);
    EXPECT_TRUE (noveltyPeaks (curve, bars).empty());
}

TEST (SectionBoundaries, KeepTheBestOfThoseTooCloseTogether)
{
    const auto bars = makeBars ({ { 8, 0.1 }, { 4, 0.2 }, { 4, 0.4 }, { 16, 0.9 } });
    const std::vector<float> silence (bars.size() + 1);

    const auto pick = [&] (const std::vector<BoundaryRecord>& boundaries, const std::vector<int>& segmentStarts)
    {
        std::vector<int> starts;

        for (const auto& candidate : pickSections (bars, { silence, silence, silence }, boundaries, segmentStarts))
            starts.push_back (candidate.bar);

        return starts;
    };

    const BoundaryRecord weak { 9, 9, 0, 0.4, 0.4, 0.4 }, middle { 13, 13, 0, 0.6, 0.6, 0.6 },
        strong { 17, 17, 0, 0.9, 0.9, 0.9 }, atStart { 1, 2, 1, 1, 1, 1 }, brief { 25, 25, 0, 1, 0.2, 0.2 };

    // Each better one takes the place of the one before, so the next is measured against it.
    EXPECT_EQ (pick ({ weak, middle, strong }, {}), std::vector { 17 });
    EXPECT_EQ (pick ({ weak, strong }, {}), (std::vector { 9, 17 }));
    EXPECT_EQ (pick ({ atStart, strong }, {}), std::vector { 17 });

    // What shows in a short window only needs the segmentation to confirm it.
    EXPECT_EQ (pick ({ strong, brief }, {}), std::vector { 17 });
    EXPECT_EQ (pick ({ strong, brief }, { 24 }), (std::vector { 17, 25 }));
}

TEST (BarSegments, FollowTheSoundAndEndAfter64Bars)
{
    EXPECT_EQ (segmentBars (makeBars ({ { 20, 0.1 }, { 30, 0.9 }, { 14, 0.3 } }), true), (std::vector { 21, 51 }));
    EXPECT_TRUE (segmentBars (makeBars ({ { 64, 0.5 } }), true).empty());
    EXPECT_EQ (segmentBars (makeBars ({ { 65, 0.5 } }), true).size(), 1u);
    EXPECT_TRUE (segmentBars (makeBars ({ { 1, 0.1 }, { 2, 0.9 } }), false).empty());
}
