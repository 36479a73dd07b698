#include "Gestures/SweepFilter.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace tarnik::gestures
{

static Butterworth4::Section designSection (double warpedCutoff, double damping)
{
    const auto scale = 2 / (1 + warpedCutoff * (warpedCutoff + damping));
    return { damping, scale - 1, scale * warpedCutoff, scale * warpedCutoff * warpedCutoff };
}

Butterworth4 designButterworth4 (double cutoff, bool highPass)
{
    const auto warpedCutoff = std::tan (std::numbers::pi / 2 * std::clamp (cutoff, 1e-6, 0.999));

    return { designSection (warpedCutoff, 2 * std::cos (std::numbers::pi / 8)),
             designSection (warpedCutoff, 2 * std::cos (std::numbers::pi * 3 / 8)),
             highPass };
}

static double processSection (const Butterworth4::Section& section, bool highPass, double& band, double& low, double x)
{
    const auto nextBand = section.bandKept * band + section.bandGain * (x - low);
    const auto nextLow = low + section.bandGain * band + section.lowGain * (x - low);
    const auto bandPassed = (band + nextBand) / 2;
    const auto lowPassed = (low + nextLow) / 2;

    band = nextBand;
    low = nextLow;
    return highPass ? x - section.damping * bandPassed - lowPassed : lowPassed;
}

static double processSample (const Butterworth4& filter, Butterworth4State& state, double x)
{
    auto& [firstBand, firstLow, secondBand, secondLow] = state.bands;
    const auto middle = processSection (filter.first, filter.highPass, firstBand, firstLow, x);
    return processSection (filter.second, filter.highPass, secondBand, secondLow, middle);
}

//======================================================================================================================
/** Four filtered samples, then the state after them. */
using Step = std::array<double, 8>;

/** What comes of four samples when all of them and the state are 0 but one. The state's values count first. */
static Step responseTo (const Butterworth4& filter, std::size_t input)
{
    Butterworth4State state;
    Step response {};

    if (input < 4)
        state.bands[input] = 1;

    for (std::size_t i = 0; i < 4; ++i)
        response[i] = processSample (filter, state, input == i + 4 ? 1 : 0);

    std::copy (state.bands.begin(), state.bands.end(), response.begin() + 4);
    return response;
}

void processButterworth4 (const Butterworth4& filter, Butterworth4State& state, std::span<float> samples)
{
    // Sample by sample, each would have to wait for the one before. But the filter is linear: four samples and the state
    // after them are sums of its responses, all of which the processor adds up side by side.
    std::array<Step, 8> responses;

    for (std::size_t input = 0; input < 8; ++input)
        responses[input] = responseTo (filter, input);

    const auto& [s0, s1, s2, s3, x0, x1, x2, x3] = responses;
    Step step {};
    std::copy (state.bands.begin(), state.bands.end(), step.begin() + 4);

    for (; samples.size() >= 4; samples = samples.subspan (4))
    {
        const auto [a, b, c, d] = std::array<double, 4> { samples[0], samples[1], samples[2], samples[3] };
        const auto s = step;

        for (std::size_t i = 0; i < 8; ++i)
            step[i] = ((x0[i] * a + x1[i] * b) + (x2[i] * c + x3[i] * d))
                      + ((s0[i] * s[4] + s1[i] * s[5]) + (s2[i] * s[6] + s3[i] * s[7]));

        for (std::size_t i = 0; i < 4; ++i)
            samples[i] = static_cast<float> (step[i]);
    }

    std::copy (step.begin() + 4, step.end(), state.bands.begin());

    for (auto& sample : samples)
        sample = static_cast<float> (processSample (filter, state, static_cast<double> (sample)));

    // What is left of a sound fades towards numbers so small that many processors handle them far slower.
    for (auto& value : state.bands)
        if (std::abs (value) < 1e-30)
            value = 0;
}

} // namespace tarnik::gestures
