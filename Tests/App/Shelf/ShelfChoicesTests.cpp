#include "Shelf/ShelfChoices.h"

#include <gtest/gtest.h>

TEST (ShelfChoices, ReadAndWriteSectionThinning)
{
    for (const auto& [word, level] : { std::pair { "off", 0 }, { " Strong ", 3 }, { "MEDIUM", 2 }, { "weak", -1 } })
        EXPECT_EQ (parseSectionThinning (word), level) << word;

    for (const auto& [level, word] :
         { std::pair { 0, "off" }, { 1, "light" }, { 3, "strong" }, { 4, "medium" }, { -1, "medium" } })
        EXPECT_EQ (sectionThinningWord (level), word) << level;
}
