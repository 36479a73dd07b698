#include "Shelf/RulerTexts.h"

#include <gtest/gtest.h>

TEST (RulerTexts, TellWhatBecameOfMovedBoundaries)
{
    tarnik::ArrangementVersion version;
    EXPECT_EQ (rulerNoticeTexts ("", &version).text, "");

    version.handLengthsStatus = tarnik::HandPlanUse::tooShort;
    EXPECT_EQ (rulerNoticeTexts ("", &version).text, "Sections not used here");
    EXPECT_EQ (rulerNoticeTexts ("", nullptr).text, "");
    EXPECT_EQ (rulerNoticeTexts ("genre", &version).text, "Sections reset: new genre");
    EXPECT_TRUE (rulerNoticeTexts ("version gone", nullptr).explanation.endsWith ("your boundaries still apply."));
}

TEST (RulerTexts, TellWhyNothingCanBeMoved)
{
    ShelfCard card;
    EXPECT_EQ (boundaryLockReason (&card), "");
    EXPECT_TRUE (boundaryLockReason (nullptr).startsWith ("This is the Original."));
    card.recipe.loop = true;
    EXPECT_TRUE (boundaryLockReason (&card).startsWith ("Sections can't be moved on this card."));
    card.rolled = true;
    EXPECT_TRUE (boundaryLockReason (&card).endsWith ("on a rolled version."));
}
