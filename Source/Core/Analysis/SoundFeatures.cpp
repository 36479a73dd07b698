#include "Analysis/SoundFeatures.h"

#include "Analysis/AnalysisTrack.h"
#include "Analysis/PowerSpectrum.h"
#include "Analysis/SignalLevel.h"
#include "Numbers/NumberRules.h"

#include <algorithm>

namespace tarnik::measure
{

/** Measures the tones in four frames that are spread over the span. */
static void
    measureSpectrum (std::span<const float> samples, std::int64_t start, std::int64_t end, SoundFeatures& features)
{
    constexpr auto frames = 4;
    constexpr auto frameLength = 512;
    constexpr auto highestLowFrequency = 150.0;

    PowerSpectrum<frameLength> spectrum;

    for (auto frame = 0; frame < frames; ++frame)
    {
        const auto middle = start + (2 * frame + 1) * (end - start) / (2 * frames);
        spectrum.add (samples, std::max (start, std::min (middle - frameLength / 2, end - frameLength)));
    }

    auto total = 0.0;
    auto weighted = 0.0;
    auto low = 0.0;
    auto frequency = 0.0;

    for (const auto power : spectrum.power())
    {
        total += power;
        weighted += power * frequency;

        if (frequency <= highestLowFrequency)
            low += power;

        frequency += analysisSampleRate / frameLength;
    }

    if (isNonZero (total))
    {
        features.lowShare = low / total;
        features.brightness = weighted / total / (analysisSampleRate / 2);
    }
}

/** Sums the rises of the level between 128 equally long blocks. */
static double measureRise (std::span<const float> samples, std::int64_t start, std::int64_t end)
{
    constexpr auto blocks = 128;

    const auto blockLength = std::max<std::int64_t> (1, (end - start) / blocks);
    auto rise = 0.0;
    auto previousLevel = 0.0;

    for (auto block = 0; block < blocks; ++block)
    {
        const auto from = start + block * blockLength;
        const auto to = std::min (from + blockLength, end);
        const auto level = rmsLevel (samples, from, to);

        if (block > 0)
            rise += jsMax (0, level - previousLevel);

        previousLevel = level;
    }

    return rise;
}

SoundFeatures soundRoleFeatures (std::span<const float> samples, std::int64_t start, std::int64_t end)
{
    SoundFeatures features;
    measureSpectrum (samples, start, end, features);
    features.rise = measureRise (samples, start, end);
    return features;
}

} // namespace tarnik::measure
