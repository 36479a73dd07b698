#pragma once

#include <array>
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

/** Every vocabulary, in the order in which they are searched. */
inline constexpr std::array allVocabularies { Vocabulary::Electronic,
                                              Vocabulary::Pop,
                                              Vocabulary::HipHop,
                                              Vocabulary::Rock };

} // namespace tarnik
