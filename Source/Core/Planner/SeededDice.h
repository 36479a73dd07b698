#pragma once

#include <cstdint>

namespace tarnik
{

/** The source of every random choice in a version: the same seed gives the same version. */
struct SeededDice
{
    std::int64_t seed = 0; ///< 0 leaves nothing to chance
    std::uint32_t state = 0; ///< moves on with every draw
};

} // namespace tarnik
