#pragma once

#include <cmath>
#include <numbers>
#include <vector>

/** A sine at 22050 Hz that is struck in regular distances and fades after each strike. */
inline std::vector<float>
    struckSine (double frequency, double seconds, double secondsBetweenStrikes, double fadePerSecond)
{
    std::vector<float> signal (static_cast<std::size_t> (seconds * 22050));

    for (std::size_t i = 0; i < signal.size(); ++i)
    {
        const auto time = static_cast<double> (i) / 22050;
        const auto fade = std::exp (-fadePerSecond * std::fmod (time, secondsBetweenStrikes));
        signal[i] = static_cast<float> (fade * std::sin (2 * std::numbers::pi * frequency * time));
    }

    return signal;
}

/** A sine at 22050 Hz and full level. */
inline std::vector<float> steadySine (double frequency, double seconds)
{
    return struckSine (frequency, seconds, 1, 0);
}
