#include "Findings/SectionComparisons.h"
#include "Findings/TrackActivity.h"

#include <gtest/gtest.h>

using namespace tarnik;

namespace
{

/** A track that plays at the given levels. */
AssessedTrack makeTrack (const std::string& role, const std::vector<float>& levels, std::uint64_t activeBars)
{
    AssessedTrack track;
    track.role = role;
    track.barLevels = levels;
    track.activeBars = activeBars;
    return track;
}

} // namespace

TEST (TrackActivity, WeighsTracksByRoleAndRarity)
{
    std::vector<AssessedTrack> tracks { makeTrack ("bass", {}, 8),
                                        makeTrack ("harm", {}, 4),
                                        makeTrack ("harm", {}, 0),
                                        makeTrack ("fx", {}, 8) };
    tracks.back().returnPath = true;

    EXPECT_EQ (trackWeightsForChecks (tracks, 8), (std::vector { 0.75, 0.375, 0.5, 0.1 }));
}

TEST (SectionComparisons, ComparesNeighboursByEnergyAndTracks)
{
    const std::vector<float> pad { 1, 1, 1, 1, 0.5, 0.5, 0.5, 0.5, 0, 0, 0, 0 };
    const std::vector<float> bass { 0, 0, 0, 0, 0.5, 0.5, 0.5, 0.5, 0, 0, 0, 1 };
    const std::vector tracks { makeTrack ("harm", pad, 12), makeTrack ("bass", bass, 6) };
    const std::vector<SectionSummary> sections { { "Intro", 1, 4, 0.5004 },
                                                 { "Drop", 5, 8, 0.6006 },
                                                 { "Drop", 9, 12, 0.6 + 0.1 } };

    const auto pairs = compareAdjacentSections (tracks, sections, 12);

    ASSERT_EQ (pairs.size(), 2u);
    EXPECT_EQ (pairs[0].toStartBar, 5);
    EXPECT_EQ (pairs[0].fromEnergy, 0.5);
    EXPECT_FALSE (pairs[0].lowContrast);
    EXPECT_NEAR (pairs[0].roundedGap, 0.101, 1e-12);
    EXPECT_EQ (pairs[0].entering, 1);
    EXPECT_EQ (pairs[0].leaving, 0);

    // The pad weighs 0.5 and the bass 1.125, so a bar shares 0.25 of 1.0625 and differs by 0.8125 of 1.625.
    EXPECT_NEAR (pairs[0].similarity.overlap, 0.25 / 1.0625, 1e-12);
    EXPECT_NEAR (pairs[0].similarity.closeness, 0.5, 1e-12);
    EXPECT_NEAR (pairs[0].similarity.combined, 0.15 + 0.7 * 0.25 / 1.0625, 1e-12);

    EXPECT_TRUE (pairs[1].lowContrast);
    EXPECT_EQ (pairs[1].entering, 0);
    EXPECT_EQ (pairs[1].leaving, 1);
}

TEST (SectionComparisons, ComparesRepetitionsWithTheFirstOfTheirLabel)
{
    const std::vector<float> pad { 0, 0, 1, 1, 1, 0, 0, 1 };
    const std::vector tracks { makeTrack ("harm", pad, 4) };
    const std::vector<SectionSummary> sections { { "Break", 1, 2, 0 },
                                                 { "Drop", 3, 5, 0 },
                                                 { "Break", 6, 7, 0 },
                                                 { "Drop", 8, 8, 0 },
                                                 { "Break", 8, 8, 0 } };

    const auto repeats = compareRepeatedSections (tracks, sections, 8);

    ASSERT_EQ (repeats.size(), 3u);
    EXPECT_EQ (repeats[0].repeatStartBar, 6);
    EXPECT_FALSE (repeats[0].similarity.valid);
    EXPECT_EQ (repeats[1].firstStartBar, 1);
    EXPECT_EQ (repeats[1].repeatStartBar, 8);
    EXPECT_EQ (repeats[2].label, "Drop");
    EXPECT_EQ (repeats[2].comparedBars, 1u);
    EXPECT_EQ (repeats[2].similarity.combined, 1);
}
