#include "Preview/MixInterpolator.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <numeric>

/** How many samples count on either side of a place. */
static constexpr std::ptrdiff_t reach = 16;

/** Places between two samples that have weights of their own. For those in between, the weights are mixed. */
static constexpr std::ptrdiff_t steps = 256;

/** A sinc that a Kaiser window brings to an end. */
static double weightAt (double distance)
{
    const auto fromEdge = std::sqrt (std::max (1 - std::pow (distance / reach, 2), 0.0));
    const auto angle = std::numbers::pi * distance;
    return std::cyl_bessel_i (0.0, 6 * fromEdge) * (distance == 0 ? 1 : std::sin (angle) / angle);
}

static std::vector<float> makeWeights()
{
    std::vector<float> all;

    for (std::ptrdiff_t step = 0; step <= steps; ++step)
    {
        std::array<double, 2 * reach> weights {};

        for (std::ptrdiff_t i = 0; i < std::ssize (weights); ++i)
            weights[static_cast<std::size_t> (i)] =
                weightAt (static_cast<double> (i + 1 - reach) - static_cast<double> (step) / steps);

        const auto sum = std::accumulate (weights.begin(), weights.end(), 0.0);

        for (const auto weight : weights)
            all.push_back (static_cast<float> (weight / sum));
    }

    return all;
}

MixInterpolator::MixInterpolator()
    : weights (makeWeights())
{
}

float MixInterpolator::valueAt (std::span<const float> samples, double position) const
{
    const auto index = static_cast<std::ptrdiff_t> (position);

    if (index >= std::ssize (samples) || position == static_cast<double> (index))
        return index < std::ssize (samples) ? samples[static_cast<std::size_t> (index)] : 0;

    const auto place = (position - static_cast<double> (index)) * steps;
    const auto step = static_cast<std::ptrdiff_t> (place);
    const auto share = static_cast<float> (place - static_cast<double> (step));
    const auto first = index + 1 - reach;

    const auto* before = &weights[static_cast<std::size_t> (step * 2 * reach)];
    const auto* after = before + 2 * reach;
    const auto weightOf = [=] (std::ptrdiff_t i) { return before[i] + (after[i] - before[i]) * share; };

    if (first < 0 || first + 2 * reach > std::ssize (samples))
    {
        const auto end = std::min (2 * reach, std::ssize (samples) - first);
        float sum = 0;

        for (auto i = std::max<std::ptrdiff_t> (0, -first); i < end; ++i)
            sum += weightOf (i) * samples[static_cast<std::size_t> (first + i)];

        return sum;
    }

    std::array<float, 8> sums {}; // several at once suit the processor's vector instructions
    const auto* heard = samples.data() + first;

    for (std::ptrdiff_t i = 0; i < 2 * reach; i += std::ssize (sums))
        for (std::ptrdiff_t k = 0; k < std::ssize (sums); ++k)
            sums[static_cast<std::size_t> (k)] += weightOf (i + k) * heard[i + k];

    return std::accumulate (sums.begin(), sums.end(), 0.0f);
}
