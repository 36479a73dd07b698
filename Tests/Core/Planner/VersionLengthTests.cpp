#include "Planner/VersionLength.h"

#include "Planner/GenreTemplates.h"
#include "PlannerMaterial.h"

#include <gtest/gtest.h>

using namespace tarnik;

TEST (VersionLength, SuitsMaterialAndWish)
{
    const struct
    {
        const char* what;
        bool isLoop;
        int sourceBars;
        double secondsPerBar;
        int wanted;
        int expected;
    } cases[] {
        { "all of the material", false, 176, 2.0625, 0, 176 },
        { "longer than five and a half minutes", false, 200, 2.0625, 0, 160 },
        { "no material to stretch", false, 48, 2, 64, 48 },
        { "four bars for each section", false, 200, 2, 20, 40 },
        { "loops as long as the template", true, 8, 1.5, 0, 216 },
        { "whole loops within five and a half minutes", true, 8, 2, 0, 160 },
        { "a wish for loops", true, 8, 2, 96, 96 },
        { "too great a wish for loops", true, 8, 2, 1000, 165 },
    };

    for (const auto& [what, isLoop, sourceBars, secondsPerBar, wanted, expected] : cases)
    {
        PlannerInput input;
        input.isLoop = isLoop;
        input.sourceBars = static_cast<std::uint64_t> (sourceBars);
        input.secondsPerBar = secondsPerBar;
        ProposalOptions options;
        options.targetBars = wanted;

        EXPECT_EQ (versionLength (input, options, builtInTemplateByKey ("techno")), expected) << what;
    }
}

TEST (VersionLength, TellsWhatOfASongAVersionRepeats)
{
    PlannerMaterial material (30);
    material.addTrack ("kick", "Kick", playsIn ({ { 1, 24 } }));
    material.addTrack ("harm", "Pad", [] (int bar) { return bar <= 28 ? 0.1 : 0.001; });

    EXPECT_EQ (materialBars (material.input, 28), 30);
    EXPECT_EQ (materialBars (material.input, 40), 28) << "all but the fading";

    material.addTrack ("bass", "Bass", playsAlways());
    EXPECT_EQ (materialBars (material.input, 32), 30) << "a song that ends at once";
}
