#include "Kit/ViewRecords.h"

#include <gtest/gtest.h>

TEST (ViewRecords, CardsShareTheScaleOfTheLargestDifference)
{
    std::vector<VersionCardInfo> cards (3);
    cards[0].isOriginal = true;
    cards[0].meanGainCurve = cards[0].originalCurve = { 1.0f };
    cards[1].meanGainCurve = { 0.25f, 0.5f };
    cards[1].originalCurve = { 1.0f, 0.5f, 0.5f, 0.5f };
    setCardDeltaScale (cards);

    EXPECT_FLOAT_EQ (cards[1].energyDeltaAt (0), -0.75f);
    EXPECT_FLOAT_EQ (cards[1].energyDeltaAt (47), 0.0f);
    EXPECT_FLOAT_EQ (cards[1].deltaScale, 0.75f);
    EXPECT_EQ (cards[0].deltaScale, 0.0f);
    EXPECT_EQ (cards[2].deltaScale, 0.0f); // no curves, nothing to compare
}
