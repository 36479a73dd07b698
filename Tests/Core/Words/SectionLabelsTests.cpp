#include "Words/SectionLabels.h"

#include <gtest/gtest.h>

using namespace tarnik;

TEST (SectionLabels, FindsKeysForWordsAndKeysOfEveryVocabulary)
{
    for (const auto& [text, expected] : std::initializer_list<std::pair<const char*, std::optional<std::string>>> {
             { "Intro (no beat)", "altintro" },
             { "Pre-Chorus", "prechorus" },
             { "Bridge", "bridge" },
             { "Solo", "solo" },
             { "solo", "solo" },
             { "Bridge ", std::nullopt },
             { "intro (no beat)", std::nullopt },
             { "", std::nullopt } })
        EXPECT_EQ (sectionKeyForWord (text), expected) << text;
}

TEST (SectionLabels, FindsWordsInOtherVocabulariesToo)
{
    EXPECT_EQ (sectionWordForKey ("prechorus", Vocabulary::Rock), "Pre-Chorus");
    EXPECT_EQ (sectionWordForKey ("verse", Vocabulary::Electronic), "Verse");
    EXPECT_EQ (sectionWordForKey ("altoutro", Vocabulary::Rock), "Outro (no beat)");
    EXPECT_EQ (sectionWordForKey ("riser", Vocabulary::Pop), "riser");
}
