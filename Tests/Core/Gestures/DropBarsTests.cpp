#include "Gestures/DropBars.h"

#include <gtest/gtest.h>

using namespace tarnik::gestures;

TEST (DropBars, AreTheSameForAllPiecesOfARoll)
{
    const std::vector<RollLevel> levels { { .drop_bar = 17 }, { .drop_bar = 33 } };

    for (const auto& [at, drop] :
         { std::pair { 15.5, 17 }, { 16.375, 17 }, { 16.875, 17 }, { 31.5, 33 }, { 32.875, 33 } })
        EXPECT_EQ (dropBarOf (RollPiece { .at = at, .length = 0.125 }, levels), drop) << at;

    EXPECT_EQ (dropBarOf (RollPiece { .at = 40.625, .length = 0.125 }, levels), 41) << "no roll ends there";
    EXPECT_EQ (dropBarOf (FilterSweep { .at = 9, .length = 8 }), 17);
}
