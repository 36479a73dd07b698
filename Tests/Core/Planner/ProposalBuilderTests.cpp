#include "Planner/ProposalBuilder.h"

#include "PlannerMaterial.h"

#include <gtest/gtest.h>

using namespace tarnik;

/** A template in which only the sections matter. */
static TemplateRecord templateOf (const std::vector<SectionOutline>& outlines)
{
    TemplateRecord record { "user:1", "Mine", 120, 1, 0, {} };

    for (const auto& [key, bars, energy] : outlines)
    {
        record.sections.push_back ({ key, bars, energy });
        record.totalBars += bars;
    }

    return record;
}

TEST (ProposalBuilder, BuildsNothingFromNothing)
{
    EXPECT_FALSE (buildVersion ({}, {}).built);

    PlannerMaterial withoutBars (0);
    withoutBars.addTrack ("kick", "Kick", playsAlways());
    const auto version = buildVersion (withoutBars.input, {});
    EXPECT_FALSE (version.built);
    EXPECT_TRUE (version.notes.empty() && version.lanes.empty() && version.sections.empty());
}

TEST (ProposalBuilder, LetsTheTempoChooseTheTemplateUnlessItIsFixed)
{
    PlannerMaterial material (64);
    material.addTrack ("kick", "Kick", playsAlways());
    material.input.secondsPerBar = 240.0 / 132;
    material.input.genreKey = "dnb";

    const auto fixed = buildVersion (material.input, {});
    EXPECT_EQ (fixed.plan.templateName, "Drum and Bass");
    EXPECT_EQ (fixed.plan.tempoText, "");

    material.input.templateFixed = false;
    const auto chosen = buildVersion (material.input, {});
    EXPECT_EQ (chosen.plan.templateKey, "trance");
    EXPECT_EQ (chosen.notes[0].title, "Template Trance, inferred from tempo");
    EXPECT_EQ (chosen.notes[0].text, "Tempo 132 is 0 beats from Trance.");

    material.input.secondsPerBar = 240.0 / 150;
    const auto unmatched = buildVersion (material.input, {});
    EXPECT_EQ (unmatched.plan.templateKey, "dnb");
    EXPECT_EQ (unmatched.notes[0].title, "No template matches the tempo");
}

TEST (ProposalBuilder, SaysWhatBecameOfTheLength)
{
    PlannerMaterial tooLong (200);
    tooLong.addTrack ("kick", "Kick", playsAlways());
    tooLong.input.secondsPerBar = 2.0625;
    const auto shortened = buildVersion (tooLong.input, {});
    EXPECT_EQ (shortened.bars, 160);
    EXPECT_NE (
        allNotes (shortened.notes).find ("warn | Track shortened | From 200 to 160 bars, so from 6:53 to 5:30.\n"),
        std::string::npos);
    EXPECT_EQ (shortened.plan.warnings.back(), "Track shortened");

    PlannerMaterial loops (8);
    loops.addTrack ("kick", "Kick", playsAlways());
    loops.addTrack ("harm", "Pad", playsAlways());
    loops.input.isLoop = true;
    loops.input.templateRecord = templateOf ({ { "intro", 64, 30 }, { "drop", 64, 95 } });
    const auto repeated = buildVersion (loops.input, {});
    EXPECT_EQ (repeated.bars, 128);
    EXPECT_EQ (allNotes (repeated.notes),
               "good | Built 128 bars from 8 bars of material, repeated 16 times. | \n"
               "good | Stems per section | intro 1 of 2, drop 2 of 2.\n");
}

TEST (ProposalBuilder, RepeatsTheLastPhraseOfASketchWhereNothingMayMove)
{
    PlannerMaterial material (19);
    const auto ringsOut = [] (int bar) { return bar < 19 ? 0.1 : 0.001; };
    material.addTrack ("kick", "Kick", ringsOut);
    material.addTrack ("harm", "Pad", ringsOut);
    ProposalOptions options;
    options.allowMove = false;
    const auto version = buildVersion (material.input, options);

    ASSERT_EQ (version.bars, 40);
    for (const auto& lane : version.lanes)
    {
        EXPECT_EQ (playedBars (lane), "1-40");
        EXPECT_EQ (std::vector (lane.sourceBars.begin() + 16, lane.sourceBars.begin() + 24),
                   (std::vector { 17, 18, 15, 16, 17, 18, 15, 16 }));
    }
}

TEST (ProposalBuilder, MakesABreakdownOfOneThatOpensTheSong)
{
    PlannerMaterial material (64);
    material.addTrack ("kick", "Kick", playsAlways());
    material.addTrack ("perc", "Hat", playsAlways());
    material.addTrack ("perc", "Shaker", playsAlways());
    material.addTrack ("harm", "Pad", playsAlways());
    material.input.templateRecord =
        templateOf ({ { "breakdown", 16, 25 }, { "drop", 16, 95 }, { "breakdown", 16, 25 }, { "drop", 16, 95 } });

    ProposalOptions options;
    options.limitBreakdowns = false;
    const auto version = buildVersion (material.input, options);
    EXPECT_EQ (playedBars (version.lanes[0]), "17-64");
    EXPECT_EQ (playedBars (version.lanes[1]), "21-64");
    EXPECT_EQ (playedBars (version.lanes[2]), "25-64");
    EXPECT_EQ (playedBars (version.lanes[3]), "1-64");
    EXPECT_EQ (version.sections[0].roles, std::vector<std::string> { "harm" });
    EXPECT_EQ (version.sections[1].roles, (std::vector<std::string> { "harm", "kick", "perc" }));
}
