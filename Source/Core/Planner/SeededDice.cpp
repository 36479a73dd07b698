#include "Planner/SeededDice.h"

#include <cmath>

namespace tarnik
{

SeededDice SeededDice::withSeed (std::int64_t seed)
{
    return { seed, seed < 0 ? 0 : static_cast<std::uint32_t> (seed) };
}

int seededRandomBelow (std::uint32_t& state, int bound)
{
    if (bound <= 0)
        return 0;

    state += 0x6D2B79F5;
    auto mixed = state;
    mixed = (mixed ^ (mixed >> 15)) * (mixed | 1);
    mixed ^= mixed + (mixed ^ (mixed >> 7)) * (mixed | 61);
    mixed ^= mixed >> 14;

    return static_cast<int> (std::floor (bound * (mixed / 4294967296.0)));
}

int drawIndex (SeededDice& dice, std::size_t choices)
{
    if (choices == 0)
        return -1;

    return dice.seed == 0 ? 0 : seededRandomBelow (dice.state, static_cast<int> (choices));
}

} // namespace tarnik
