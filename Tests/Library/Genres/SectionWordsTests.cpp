#include "Genres/SectionWords.h"

#include <gtest/gtest.h>

using tarnik::Vocabulary;

TEST (SectionWords, FollowTheActiveGenre)
{
    EXPECT_EQ (sectionDisplayWord ("altoutro"), "Outro (no beat)");
    EXPECT_EQ (sectionDisplayWord ("Solo"), "Solo");
    EXPECT_EQ (sectionDisplayWord ("My part"), "My part");

    setSectionVocabulary ({ { "drop", "Peak" } }, Vocabulary::Electronic);
    EXPECT_EQ (sectionDisplayWord ("drop"), "Peak");
    EXPECT_EQ (sectionDisplayWord ("Drop"), "Peak");
    EXPECT_EQ (sectionDisplayWord ("breakdown"), "Breakdown");
    EXPECT_EQ (builtInWordFor ("Peak"), "Drop");
    EXPECT_EQ (baseWordOf ("Peak", "Chorus"), "Chorus");
    EXPECT_EQ (baseWordOf ("Peak", {}), "Drop");

    setSectionVocabulary ({}, Vocabulary::Rock);
    EXPECT_EQ (builtInWordFor ("Peak"), "Peak");
}

TEST (SectionWords, NamesInTheTemplateEditorAreAllDifferent)
{
    const auto twins = sectionShapeTableFor (Vocabulary::Electronic, { { "intro", "Start" }, { "altintro", "Start" } });
    EXPECT_EQ (twins.names[0], "Start (Intro)");
    EXPECT_EQ (twins.names[1], "Start (Intro (no beat))");
    EXPECT_EQ (twins.names[2], "Buildup");
    EXPECT_EQ (twins.shapes.joinIntoString (" "), "flat flat rising flat flat falling flat falling falling");

    // Naming the twins apart makes another pair here.
    const auto tricky =
        sectionShapeTableFor (Vocabulary::Pop, { { "intro", "A" }, { "verse", "A" }, { "chorus", "A (Intro)" } });
    auto names = tricky.names;
    names.removeDuplicates (false);
    EXPECT_EQ (names.size(), 6);
}
