#include "Samples/RateKernels.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <numeric>

using std::numbers::pi;

RateKernels::RateKernels (double source, int target)
    : sourceRate (source),
      targetRate (target),
      kernels (static_cast<std::size_t> (target))
{
}

RateKernels::Kernel RateKernels::kernelFor (std::int64_t targetSample)
{
    const auto place = static_cast<std::int64_t> (static_cast<double> (targetSample) * sourceRate);
    const auto phase = place % targetRate;
    auto& weights = kernels[static_cast<std::size_t> (phase)];
    if (weights.empty())
        weights = design (static_cast<double> (phase) / targetRate);

    return { place / targetRate + 1 - reach, weights.data() };
}

/** A sinc under a Blackman window, scaled so that the level stays.
    @param phase way from one source sample to the next
*/
std::vector<float> RateKernels::design (double phase) const
{
    const auto bandwidth = std::min (1.0, targetRate / sourceRate);
    std::vector<double> weights (2 * reach);
    for (std::size_t i = 0; i < weights.size(); ++i)
    {
        const auto distance = static_cast<double> (i) + 1 - reach - phase;
        const auto angle = pi * bandwidth * distance;
        const auto window = 0.42 + 0.5 * std::cos (pi * distance / reach) + 0.08 * std::cos (2 * pi * distance / reach);
        weights[i] = window * (std::abs (angle) < 1e-9 ? 1 : std::sin (angle) / angle);
    }

    const auto sum = std::accumulate (weights.begin(), weights.end(), 0.0);
    std::vector<float> scaled;
    for (const auto weight : weights)
        scaled.push_back (static_cast<float> (weight / sum));
    return scaled;
}
