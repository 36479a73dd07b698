#include "Rows/TemplateRows.h"

#include "Genres/SectionWords.h"

#include <gtest/gtest.h>

using Floats = std::vector<float>;

static const tarnik::TemplateRecord shortTemplate {
    "user:1", "Mine", 128,
    1,        16,     { { "intro", 4, 20, 0 }, { "buildup", 4, 95, 1 }, { "drop", 4, 100, 0 }, { "outro", 4, 50, 2 } }
};

TEST (TemplateRows, NameTheSectionsAsTheGenreDoes)
{
    setSectionVocabulary ({ { "drop", "Peak" } }, tarnik::Vocabulary::Electronic);
    const auto plan = makeTemplateRows (shortTemplate, 32);
    setSectionVocabulary ({}, tarnik::Vocabulary::Electronic);

    EXPECT_EQ (plan.name, "Mine");
    ASSERT_EQ (plan.sections.size(), 4u);
    EXPECT_EQ (plan.sections[0].word, "Intro");
    EXPECT_EQ (plan.sections[2].word, "Peak");
    EXPECT_EQ (plan.sections[2].bars, 8);

    EXPECT_TRUE (makeTemplateRows (shortTemplate, 0).sections.empty());
    EXPECT_EQ (makeTemplateRows (shortTemplate, 15).name, "") << "whole phrases don't fill 15 bars";
    EXPECT_EQ (builtInTemplateNames (tarnik::Vocabulary::Electronic)[0], "Techno");
}

TEST (TemplateRows, DrawTheEnergyInStepsAndForOtherProgramsInSlopes)
{
    EXPECT_EQ (templateEnergyCurve (shortTemplate, 16),
               (Floats { 0.2f, 0.2f, 0.2f, 0.2f, 0.95f, 0.95f, 0.95f, 0.95f, 1, 1, 1, 1, 0.5f, 0.5f, 0.5f, 0.5f }));

    const auto moved = templateEnergyCurve (shortTemplate, 16 + 4, { 8, 4, 4, 4 });
    ASSERT_EQ (moved.size(), 20u);
    EXPECT_EQ (moved[7], 0.2f);
    EXPECT_EQ (templateEnergyCurve (shortTemplate, 16, { 8, 8 }), templateEnergyCurve (shortTemplate, 16))
        << "the lengths don't fit the template";

    const auto energies = templateBarEnergies (shortTemplate, 16);
    ASSERT_EQ (energies.size(), 16u);
    EXPECT_FLOAT_EQ (energies[3], 0.2f);
    EXPECT_FLOAT_EQ (energies[4], 0.825f + 0.175f / 8) << "from 0.825 up to 1, not beyond";
    EXPECT_FLOAT_EQ (energies[7], 0.825f + 0.175f * 7 / 8);
    EXPECT_FLOAT_EQ (energies[12], 0.625f - 0.25f / 8);
    EXPECT_TRUE (templateBarEnergies (shortTemplate, 15).empty());
}
