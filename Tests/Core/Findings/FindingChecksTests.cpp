#include "Findings/FindingChecks.h"

#include <gtest/gtest.h>

using namespace tarnik;

/** The area and title of each finding. */
static std::vector<std::string> titlesOf (const std::vector<Finding>& findings)
{
    std::vector<std::string> titles;

    for (const auto& finding : findings)
        titles.push_back (finding.area + ": " + finding.title);

    return titles;
}

TEST (FindingChecks, RunsInOrderAndWithholdsTheStructure)
{
    FindingContext context;
    context.trackLevels = { { "Empty", 0, true, false } };
    EXPECT_EQ (titlesOf (runFindingChecks (context)), (std::vector<std::string> { "material: Empty tracks not used" }));

    context.barCount = 200;
    context.secondsPerBar = 2;
    context.firstDropSwitch = true;
    context.assessedTracks.resize (2);
    context.assessedTracks[0].bars = 100;
    context.assessedTracks[0].role = context.assessedTracks[1].role = "harm";
    context.sections = { { "Drop", 1, 100, 0 }, { "Drop", 101, 200, 0 } };
    context.transitions.resize (1);
    context.preparations.resize (1);
    context.repeatedComparisons.resize (1);
    context.adjacentComparisons.resize (1);
    context.levelStats.longRunTracks = { 0 };
    context.levelStats.barelyUsedTracks = { 1 };

    EXPECT_EQ (titlesOf (runFindingChecks (context)),
               (std::vector<std::string> { "material: Empty tracks not used",
                                           "struktur: The transitions are common",
                                           "struktur: One transition has no measured preparation",
                                           "struktur: The first drop arrives early",
                                           "struktur: Two sections cannot be compared",
                                           "struktur: The adjacent sections have contrast",
                                           "ausrichtung: Possible track export error",
                                           "struktur: Kick pause cannot be checked",
                                           "struktur: The ending thins out",
                                           "struktur: Tracks run for a long time without a pause",
                                           "material: Tracks are barely used",
                                           "pegel: Digital peak below zero decibels",
                                           "struktur: Track is long" }));

    context.withholdStructure = true;
    EXPECT_EQ (titlesOf (runFindingChecks (context)),
               (std::vector<std::string> { "material: Empty tracks not used",
                                           "ausrichtung: Possible track export error",
                                           "material: Tracks are barely used",
                                           "pegel: Digital peak below zero decibels" }));
}
