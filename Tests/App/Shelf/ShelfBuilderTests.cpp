#include "Shelf/ShelfBuilder.h"

#include "MeasuredSong.h"
#include "Support/CapturedLog.h"

#include <gtest/gtest.h>

#include <set>

class ShelfBuilder : public testing::Test, protected MeasuredSong
{
};

TEST_F (ShelfBuilder, HandsTheMaterialToThePlanner)
{
    const auto input = assemblePlannerInput (tracks, analysis, {});

    ASSERT_EQ (input.tracks.size(), 4u);
    EXPECT_EQ (input.analysisTrackCount, 5u);
    EXPECT_EQ (input.tracks[1].name, "Pad");
    EXPECT_EQ (input.tracks[1].mark, "haupt");
    EXPECT_TRUE (input.tracks[1].soundsInBar (17) && ! input.tracks[1].soundsInBar (16));
    EXPECT_TRUE (input.triggers.kickNeverPauses && ! input.triggers.endingStaysFull);
    EXPECT_EQ (input.triggers.longRunTracks, std::vector<std::uint64_t> { 1 });
    ASSERT_EQ (input.transitionRows.size(), 1u);
    EXPECT_EQ (input.transitionRows[0].text, "Drop");
    EXPECT_EQ (input.sectionRows.size(), analysis.sections.summaries.size());

    analysis.structure.done = false;
    EXPECT_FALSE (assemblePlannerInput (tracks, analysis, {}).triggers.kickNeverPauses);
}

TEST_F (ShelfBuilder, EndsTheMaterialBeforeItRingsOut)
{
    auto& measured = analysis.measurements.tracks;
    for (auto& track : measured)
        std::fill (track.barActivity.begin() + 93, track.barActivity.end(), std::uint8_t { 0 });

    const auto song = assemblePlannerInput (tracks, analysis, {});
    EXPECT_EQ (song.sourceBars, 93u);
    EXPECT_EQ (song.tracks[0].barActivity.size(), 93u);
    EXPECT_EQ (maxBarsForMaterial (analysis), 93);

    analysis.loopCheck.withholdStructure = true;
    analysis.loopCheck.loopBars = 32;
    const auto loop = assemblePlannerInput (tracks, analysis, {});
    EXPECT_EQ (loop.sourceBars, 32u);
    EXPECT_EQ (loop.tracks[1].measuredBars, 32u);
    EXPECT_EQ (loop.tracks[1].activeBars, 16u);
    EXPECT_FALSE (loop.tracks[1].soundsInBar (33));
}

TEST_F (ShelfBuilder, LetsTheTempoReplaceATemplateThatNobodyChose)
{
    TemplateRequest request;
    request.key = "dnb";

    const auto byTempo = buildVersionFromMaterial (tracks, analysis, request, {});
    EXPECT_EQ (byTempo.plan.templateName, "Trance");
    EXPECT_EQ (byTempo.notes[0].title, "Template Trance, inferred from tempo");

    request.isFixed = true;
    EXPECT_EQ (buildVersionFromMaterial (tracks, analysis, request, {}).plan.templateKey, "dnb");

    request.isFixed = false;
    analysis.measurements.secondsPerBar = 240.0 / 155;
    EXPECT_EQ (buildVersionFromMaterial (tracks, analysis, request, {}).plan.templateKey, "dnb");
}

TEST_F (ShelfBuilder, FillsTheShelfWithVersionsThatDiffer)
{
    const auto shelf = buildShelfCards (assemblePlannerInput (tracks, analysis, {}), {}, 5);

    ASSERT_EQ (shelf.cards.size(), 5u);
    EXPECT_GT (shelf.distinctCount, 5u);
    EXPECT_EQ (shelf.cards[0].variant.seed, 0);

    for (std::size_t i = 0; i < shelf.cards.size(); ++i)
    {
        EXPECT_EQ (shelf.cards[i].version.bars, shelf.cards[i].variant.bars);

        for (std::size_t j = 0; j < i; ++j)
            EXPECT_FALSE (shelf.cards[i].version.sameArrangementAs (shelf.cards[j].version)) << i << " and " << j;
    }
}

TEST (TemplateRowsOfVersion, ListTheSectionsByTheirWords)
{
    tarnik::ArrangementVersion version;
    version.plan.templateName = "Techno";
    version.notes.resize (3);
    version.sections = { { .key = "altintro", .bars = 16 }, { .key = "drop", .bars = 32 } };
    EXPECT_TRUE (templateRowsOfVersion (version).sections.empty()) << "it isn't built";

    version.built = true;
    const auto rows = templateRowsOfVersion (version);
    EXPECT_EQ (rows.name, "Techno");
    EXPECT_EQ (rows.noteCount, 3);
    ASSERT_EQ (rows.sections.size(), 2u);
    EXPECT_EQ (rows.sections[0].word, "Intro (no beat)");
    EXPECT_EQ (rows.sections[1].bars, 32);
}

TEST (EmptyShelf, TellsTheLogWhatWasDropped)
{
    const CapturedLog log;
    EXPECT_TRUE (buildShelfCards ({}, {}, 12).cards.empty());
    EXPECT_EQ (log.lines.joinIntoString ("\n"),
               "Proposal | second build failed, card dropped | seed 0 | target 0 | depth traeger");
}
