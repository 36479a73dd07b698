#pragma once

#include <span>

namespace tarnik
{

/** The levels of a track's quiet and of its loud bars. */
struct LevelRange
{
    double low = 0; ///< a tenth of the audible bars is quieter
    double high = 1; ///< a tenth of the audible bars is louder; always above low
};

/** Range of RMS levels; 0 to 1 when all are silent. */
LevelRange levelRange (std::span<const float> levels);

} // namespace tarnik
