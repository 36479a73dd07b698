#pragma once

#include <algorithm>
#include <cstddef>
#include <vector>

namespace tarnik
{

/** What one track plays in a version. Both lists begin with target bar 1 at index 0. */
struct Lane
{
    std::vector<float> gains; ///< 0 silent, 1 unchanged, more is a boost
    std::vector<int> sourceBars; ///< bar of the material that plays there, counted from 1

    /** Silences the bars from one to the other, both inclusive and counted from 1. */
    void silenceFrom (int fromBar, int endBar)
    {
        const auto lastBar = std::min (endBar, static_cast<int> (gains.size()));

        for (auto bar = std::max (fromBar, 1); bar <= lastBar; ++bar)
            gains[static_cast<std::size_t> (bar) - 1] = 0;
    }
};

} // namespace tarnik
