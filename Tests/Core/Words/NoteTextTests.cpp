#include "Words/NoteText.h"

#include <gtest/gtest.h>

using namespace tarnik;

TEST (NoteText, WritesTimesAndLists)
{
    EXPECT_EQ (barTimeText (1, 2), "0:00");
    EXPECT_EQ (barTimeText (33, 2), "1:04");
    EXPECT_EQ (barTimeText (201, 2.0625), "6:53");

    EXPECT_EQ (joinWithAnd ({}), "");
    EXPECT_EQ (joinWithAnd ({ "Lead" }), "Lead");
    EXPECT_EQ (joinWithAnd ({ "Lead", "Choir" }), "Lead and Choir");
    EXPECT_EQ (joinWithAnd ({ "Lead", "Backing", "Choir" }), "Lead, Backing and Choir");
}

TEST (NoteText, FindsWordsInNamesWhateverTheirCase)
{
    EXPECT_TRUE (nameHasAnyWord ("Closed HiHat 2", { "shaker", "hat" }));
    EXPECT_FALSE (nameHasAnyWord ("Conga", { "shaker", "hat" }));
}
