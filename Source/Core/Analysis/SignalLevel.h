#pragma once

#include <cstdint>
#include <span>

/** Loudness of the samples from one position of a signal up to another. Samples outside the signal count as 0. */
namespace tarnik
{

struct SignalLevel
{
    double peak = 0; ///< largest distance from zero
    double sumOfSquares = 0; ///< of all samples
};

SignalLevel measureLevel (std::span<const float> signal, std::int64_t from, std::int64_t to);

/** The root of the mean square; 0 without samples. */
double rmsLevel (std::span<const float> signal, std::int64_t from, std::int64_t to);

} // namespace tarnik
