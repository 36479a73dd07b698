#include "Planner/SeededDice.h"

#include <gtest/gtest.h>

using namespace tarnik;

TEST (SeededDice, DrawsTheSameNumbersFromTheSameSeed)
{
    auto dice = SeededDice::withSeed (1);
    EXPECT_EQ (drawIndex (dice, 1000000), 627073);
    EXPECT_EQ (drawIndex (dice, 1000000), 2735);
    EXPECT_EQ (drawIndex (dice, 1000000), 527447);

    EXPECT_EQ (SeededDice::withSeed ((1LL << 32) + 7).state, 7u);
    EXPECT_EQ (SeededDice::withSeed (-7).state, 0u);
}

TEST (SeededDice, MovesOnWithEveryDrawUnlessNothingIsLeftToChance)
{
    auto dice = SeededDice::withSeed (1);
    EXPECT_EQ (drawIndex (dice, 1), 0);
    EXPECT_NE (dice.state, 1u);

    const auto state = dice.state;
    EXPECT_EQ (drawIndex (dice, 0), -1);
    EXPECT_EQ (dice.state, state);

    auto fixed = SeededDice::withSeed (0);
    EXPECT_EQ (drawIndex (fixed, 6), 0);
    EXPECT_EQ (fixed.state, 0u);
}
