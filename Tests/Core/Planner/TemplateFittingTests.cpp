#include "Planner/GenreTemplates.h"
#include "Planner/SongForms.h"
#include "Planner/TemplateFitting.h"

#include <gtest/gtest.h>

using namespace tarnik;

/** The lengths of a layout, which must start at bar 1 and have no gaps. */
static std::vector<int> lengthsOf (const std::vector<FittedSection>& layout)
{
    std::vector<int> lengths;
    auto nextBar = 1;

    for (const auto& section : layout)
    {
        EXPECT_EQ (section.startBar, nextBar);
        EXPECT_EQ (section.bars, section.endBar - section.startBar + 1);
        nextBar = section.endBar + 1;
        lengths.push_back (section.bars);
    }

    return lengths;
}

static TemplateRecord makeTemplate (std::vector<TemplateSection> sections, int totalBars)
{
    return { "user:1", "My template", 120, 1, totalBars, std::move (sections) };
}

TEST (TemplateFitting, ReachesTheLengthInWholePhrases)
{
    const auto& techno = builtInTemplateByKey ("techno");
    const auto songForm = songFormTemplate (0, Vocabulary::Electronic);
    auto likeSongForm = songForm;
    likeSongForm.key = "user:1";

    const auto longBreakdown =
        makeTemplate ({ { "intro", 8 }, { "breakdown", 40 }, { "drop", 16 }, { "outro", 8 } }, 72);

    struct Case
    {
        const TemplateRecord& record;
        int target;
        bool limitBreakdowns;
        std::vector<int> expected;
    };

    for (const auto& [record, target, limitBreakdowns, expected] :
         { Case { techno, 216, true, { 24, 24, 16, 32, 16, 24, 16, 32, 16, 16 } },
           { techno, 128, false, { 16, 16, 8, 20, 8, 16, 8, 20, 8, 8 } },
           { techno, 64, true, { 8, 8, 4, 12, 4, 8, 4, 8, 4, 4 } },
           { techno, 64, false, { 8, 8, 4, 8, 4, 8, 4, 12, 4, 4 } },
           { techno, 99, true, { 12, 12, 8, 12, 8, 11, 8, 12, 8, 8 } },
           { longBreakdown, 72, true, { 8, 16, 40, 8 } },
           { longBreakdown, 72, false, { 8, 40, 16, 8 } },
           { songForm, 128, true, { 12, 28, 24, 28, 24, 12 } },
           { likeSongForm, 128, true, { 12, 16, 16, 56, 16, 12 } },
           { makeTemplate ({ { "breakdown", 40 } }, 40), 40, true, { 16 } },
           { makeTemplate ({ { "verse", 16 }, { "chorus", 48 } }, 0), 32, true, { 8, 24 } },
           { makeTemplate ({ { "verse", 0 }, { "chorus", -8 } }, 0), 32, true, { 16, 16 } },
           { techno, 12, true, std::vector (10, 4) },
           { makeTemplate ({}, 0), 32, true, {} } })
        EXPECT_EQ (lengthsOf (fitTemplateToLength (record, target, limitBreakdowns)), expected)
            << record.key << " in " << target << " bars";
}

TEST (TemplateFitting, GivesTheRestOfAPhraseToTheLastSection)
{
    const auto& techno = builtInTemplateByKey ("techno");

    EXPECT_EQ (lengthsOf (fitTemplateToPhrases (techno, 99, true)),
               (std::vector { 12, 12, 8, 12, 8, 8, 8, 12, 8, 11 }));
    EXPECT_EQ (lengthsOf (fitTemplateToPhrases (techno, 64, true)), lengthsOf (fitTemplateToLength (techno, 64, true)));
    EXPECT_TRUE (fitTemplateToPhrases ({}, 33, true).empty());
}

TEST (TemplateFitting, KeepsLengthsDrawnByHandWhereTheyCanBeUsed)
{
    const auto record = makeTemplate ({ { "intro", 8, 30 }, { "drop", 16, 95 }, { "outro", 8, 25 } }, 32);

    struct Case
    {
        std::vector<int> lengths;
        HandPlanUse status;
        std::vector<int> expected;
    };

    const std::vector unchanged { 8, 16, 8 };

    for (const auto& [lengths, expectedStatus, expected] : { Case { {}, HandPlanUse::none, unchanged },
                                                             { { 5, 20, 7 }, HandPlanUse::exact, { 5, 20, 7 } },
                                                             { { 8, 40, 16 }, HandPlanUse::proportions, { 4, 20, 8 } },
                                                             { { 16, 16 }, HandPlanUse::wrongCount, unchanged },
                                                             { { 3, 21, 100001 }, HandPlanUse::tooShort, unchanged },
                                                             { { 8, 100001, 3 }, HandPlanUse::tooLong, unchanged } })
    {
        auto status = HandPlanUse::none;
        const auto layout = applyHandDrawnLengths (record, lengths, 32, true, status);

        EXPECT_EQ (status, expectedStatus);
        EXPECT_EQ (lengthsOf (layout), expected);
        EXPECT_EQ (layout[1].key, "drop");
        EXPECT_EQ (layout[1].energy, 95);
    }

    auto status = HandPlanUse::none;
    EXPECT_EQ (lengthsOf (applyHandDrawnLengths (record, { 8, 40, 16 }, 35, true, status)), (std::vector { 4, 20, 11 }))
        << "all begin on a phrase";
}

TEST (TemplateFitting, KnowsDropsAndChoruses)
{
    for (const auto* key : { "drop", "drop2", "predrop", "chorus" })
        EXPECT_TRUE (isDropLike (key)) << key;

    for (const auto* key : { "Drop", "chorus2", "prechorus", "dro", "" })
        EXPECT_FALSE (isDropLike (key)) << key;
}
