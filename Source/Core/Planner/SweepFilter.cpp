#include "Planner/SweepFilter.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace tarnik::gestures
{

Butterworth4 designButterworth4 (double cutoff, bool highPass)
{
    // The bilinear transform maps each pair of the analog filter's poles, scaled by w, to one section. With c the real
    // part of the poles on the unit circle, (1 + 2cw + w²) / (1 - 2cw + w²) is the squared distance from the centre.
    const auto w = std::tan (std::numbers::pi / 2 * std::clamp (cutoff, 1e-6, 0.999));
    const auto zeros = highPass ? -2.0 : 2.0;
    auto gain = 1.0;

    const auto makeSection = [&] (double c)
    {
        const auto divisor = 1 - 2 * c * w + w * w;
        gain *= (highPass ? 1 : w * w) / divisor;
        return Butterworth4::Section { 1, zeros, 1, -2 * (1 - w * w) / divisor, (1 + 2 * c * w + w * w) / divisor };
    };

    Butterworth4 filter { makeSection (std::cos (std::numbers::pi * 7 / 8)),
                          makeSection (std::cos (std::numbers::pi * 5 / 8)) };
    filter.first.b0 = gain;
    filter.first.b1 = gain * zeros;
    filter.first.b2 = gain;
    return filter;
}

void processButterworth4 (const Butterworth4& filter, Butterworth4State& state, std::span<float> samples)
{
    auto current = state;

    for (auto& sample : samples)
        sample = static_cast<float> (processButterworth4 (filter, current, static_cast<double> (sample)));

    // What is left of a sound fades towards numbers so small that the processor handles them a hundred times slower.
    for (auto* value : { &current.first1, &current.first2, &current.second1, &current.second2 })
        if (std::abs (*value) < 1e-30)
            *value = 0;

    state = current;
}

} // namespace tarnik::gestures
