#pragma once

#include <cstdint>

namespace tarnik
{

/** The words that name the sections of a piece. A built-in genre with the same number uses them. */
enum class Vocabulary : std::int32_t
{
    Electronic = 0,
    Pop = 1,
    HipHop = 2,
    Rock = 3
};

} // namespace tarnik
