#pragma once

#include <cstddef>
#include <cstdint>

namespace tarnik
{

/** The source of every random choice in a version: the same seed gives the same version. */
struct SeededDice
{
    std::int64_t seed = 0; ///< 0 leaves nothing to chance
    std::uint32_t state = 0; ///< moves on with every draw

    /** Dice at the start of a build. */
    static SeededDice withSeed (std::int64_t seed);
};

/** Draws a whole number from 0 up to, but not including, the bound. A bound of 1 moves the state on as well. */
int seededRandomBelow (std::uint32_t& state, int bound);

/** Draws the index of one of several choices; without any it gives -1. Seed 0 always takes the first and draws nothing. */
int drawIndex (SeededDice& dice, std::size_t choices);

} // namespace tarnik
