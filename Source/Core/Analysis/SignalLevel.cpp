#include "Analysis/SignalLevel.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numeric>

namespace tarnik
{

SignalLevel measureLevel (std::span<const float> signal, std::int64_t from, std::int64_t to)
{
    const auto end = std::clamp<std::int64_t> (to, 0, std::ssize (signal));
    const auto start = std::clamp<std::int64_t> (from, 0, end);
    auto samples = signal.subspan (static_cast<std::size_t> (start), static_cast<std::size_t> (end - start));

    // Every addition has to wait for the one before, so four sums grow side by side.
    constexpr std::size_t sums = 4;
    std::array<double, sums> squares {};
    std::array<float, sums> peaks {};

    const auto add = [&] (std::size_t sum, float sample)
    {
        squares[sum] += static_cast<double> (sample) * sample;
        peaks[sum] = std::max (peaks[sum], std::abs (sample));
    };

    for (; samples.size() >= sums; samples = samples.subspan (sums))
        for (std::size_t i = 0; i < sums; ++i)
            add (i, samples[i]);

    for (const auto sample : samples)
        add (0, sample);

    return { *std::max_element (peaks.begin(), peaks.end()), std::accumulate (squares.begin(), squares.end(), 0.0) };
}

double rmsLevel (std::span<const float> signal, std::int64_t from, std::int64_t to)
{
    return from < to ? std::sqrt (measureLevel (signal, from, to).sumOfSquares / static_cast<double> (to - from)) : 0;
}

} // namespace tarnik
