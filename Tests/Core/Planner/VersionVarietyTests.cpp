#include "Planner/VersionVariety.h"

#include "PlannerMaterial.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>

using namespace tarnik;

TEST (VersionVariety, TellsVersionsApartByTheirClips)
{
    PlannerMaterial material (16);
    material.addTrack ("kick", "Kick", playsAlways());
    material.addTrack ("harm", "Pad", playsAlways());

    EXPECT_EQ (versionSignature (material.input, { { 0, 1, 16, 1, 1.0f }, { 1, 5, 8, 9, 0.8004f } }),
               "Kick#0:1-16@1g1.000|Pad#1:5-8@9g0.800");
    EXPECT_EQ (versionSignature (material.input, {}), "");
}

TEST (VersionVariety, TriesLengthsDepthsAndSeeds)
{
    PlannerMaterial material (128);
    material.addTrack ("kick", "Kick", playsAlways (0.2));
    material.addTrack ("bass", "Bass", playsAlways());
    material.addTrack ("harm", "Pad", playsIn ({ { 33, 96 } }));
    material.addTrack ("harm", "Keys", playsIn ({ { 1, 60 } }));
    material.addTrack ("vocal", "Vox", playsIn ({ { 49, 64 }, { 97, 128 } }));

    ProposalOptions options;
    options.rebuild = true;
    options.targetBars = 100;

    const auto lengthsOf = [] (const std::vector<VersionVariant>& variants)
    {
        std::set<std::pair<int, int>> lengths;
        for (const auto& variant : variants)
            lengths.emplace (variant.targetBars, variant.bars);
        return lengths;
    };

    const auto variants = buildVersionVariants (material.input, options);
    EXPECT_EQ (lengthsOf (variants), (std::set<std::pair<int, int>> { { 0, 128 }, { 96, 96 }, { 64, 64 } }));

    options.variableLengths = false;
    const auto ofOneLength = buildVersionVariants (material.input, options);
    EXPECT_EQ (lengthsOf (ofOneLength), (std::set<std::pair<int, int>> { { 100, 100 } }));
    EXPECT_GT (ofOneLength.size(), 3u);
    EXPECT_LT (ofOneLength.size(), 48u);

    const auto& first = ofOneLength.front();
    EXPECT_EQ (first.markBars.size(), 1u) << "where its breakdown begins";
    EXPECT_EQ (first.activeCounts.size(), 100u);
}

TEST (VersionVariety, MarksThePausesOfVersionsWithoutBreakdown)
{
    PlannerMaterial material (80);
    material.addTrack ("kick", "Kick", playsAlways());
    material.addTrack ("harm", "Pad takes a breath from bar 7", playsAlways());
    material.input.triggers.longRunTracks = { 1 };

    EXPECT_EQ (buildVersionVariants (material.input, {}).front().markBars, std::vector<int> { 17 });
}

/** A variant that sounds the same in all bars but some at the beginning. */
static VersionVariant makeVariant (int firstBars, int markBar, int bars, const std::string& carrier, int depth)
{
    VersionVariant variant;
    variant.depth = static_cast<BreakdownDepth> (depth);
    variant.bars = bars;
    variant.breakdownTracks = { carrier };
    variant.activeCounts.assign (static_cast<std::size_t> (bars), 5);
    std::fill_n (variant.activeCounts.begin(), firstBars, 1);

    if (markBar > 0)
        variant.markBars = { markBar };

    return variant;
}

TEST (VersionVariety, OffersOnlyWhatAListenerCanTellApart)
{
    const std::vector<VersionVariant> candidates {
        makeVariant (0, 33, 64, "Pad", 0), // always chosen
        makeVariant (0, 49, 64, "Keys", 1), // sounds like the first one
        makeVariant (7, 33, 64, "Keys", 1), // differs in fewer bars than an eighth
        makeVariant (8, 33, 64, "toString", 0), // no trait counts as new
        makeVariant (9, 33, 64, "Keys", 0), // new carriers
        makeVariant (20, 33, 64, "Keys", 2), // new depth
        makeVariant (1, 49, 64, "Pad", 0), // new place of the breakdown
        makeVariant (0, 33, 96, "Pad", 0), // new length
    };

    const auto placesOf = [&] (const std::vector<VersionVariant>& chosen)
    {
        std::vector<int> places;
        for (const auto& variant : chosen)
            places.push_back (static_cast<int> (std::ranges::count (variant.activeCounts, 1)));
        return places;
    };

    EXPECT_EQ (placesOf (groupVersionVariants (candidates, 12)), (std::vector<int> { 0, 1, 0, 9, 20 }));
    EXPECT_EQ (groupVersionVariants (candidates, 2).size(), 2u);
    EXPECT_TRUE (groupVersionVariants (candidates, 0).empty());
    EXPECT_TRUE (groupVersionVariants ({}, 12).empty());
}
