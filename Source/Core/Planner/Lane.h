#pragma once

#include <algorithm>
#include <cstddef>
#include <vector>

namespace tarnik
{

/** Bars from the first to the last, both inclusive and counted from 1. */
struct BarRange
{
    int firstBar = 0;
    int lastBar = 0;

    bool operator== (const BarRange&) const = default;
};

/** What one track plays in a version. Both lists begin with target bar 1 at index 0.

    The functions count bars from 1 and pass over those outside the lane.
*/
struct Lane
{
    std::vector<float> gains; ///< 0 silent, 1 unchanged, more is a boost
    std::vector<int> sourceBars; ///< bar of the material that plays there, counted from 1

    /** Whether the version has this bar. */
    bool hasBar (int bar) const { return bar >= 1 && static_cast<std::size_t> (bar) <= gains.size(); }

    /** The gain of a bar; 0 outside the lane. */
    float gainAt (int bar) const { return hasBar (bar) ? gains[indexOf (bar)] : 0.0f; }

    /** The bar of the material that plays in a bar; 0 outside the lane. */
    int sourceBarAt (int bar) const
    {
        return bar >= 1 && static_cast<std::size_t> (bar) <= sourceBars.size() ? sourceBars[indexOf (bar)] : 0;
    }

    /** The same, but where the lane names no bar, the material plays its own. */
    int sourceBarOrOwn (int bar) const { return sourceBarAt (bar) > 0 ? sourceBarAt (bar) : bar; }

    /** Whether its gain is above 0 in at least one bar from the first to the last, both inclusive. */
    bool playsWithin (int firstBar, int lastBar) const
    {
        for (auto bar = firstBar; bar <= lastBar; ++bar)
            if (gainAt (bar) > 0)
                return true;

        return false;
    }

    /** Changes the gain of a bar. */
    void setGain (int bar, float gain)
    {
        if (hasBar (bar))
            gains[indexOf (bar)] = gain;
    }

    /** Plays a bar of the material in a bar of the version. */
    void play (int bar, int sourceBar, float gain)
    {
        if (! hasBar (bar))
            return;

        gains[indexOf (bar)] = gain;
        sourceBars[indexOf (bar)] = sourceBar;
    }

    /** Silences the bars from one to the other, both inclusive. */
    void silenceFrom (int fromBar, int endBar)
    {
        const auto lastBar = std::min (endBar, static_cast<int> (gains.size()));

        for (auto bar = std::max (fromBar, 1); bar <= lastBar; ++bar)
            gains[indexOf (bar)] = 0;
    }

private:
    static std::size_t indexOf (int bar) { return static_cast<std::size_t> (bar) - 1; }
};

} // namespace tarnik
