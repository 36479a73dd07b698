#include "Analysis/BeatFeatures.h"

#include "Analysis/BeatGrid.h"
#include "Numbers/NumberRules.h"
#include "Numbers/Quantiles.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace tarnik
{

namespace
{

/** Limits a number to 0..1, with NaN as 1. */
double limitNanHigh (double x)
{
    const auto limited = x < 1 ? x : 1;
    return limited > 0 ? limited : 0;
}

/** Scales values to 0..1 so that a tenth of them lies at either end; NaN becomes 1, and even values 0. */
std::vector<double> robustScaleNanHigh (std::vector<double> values)
{
    constexpr auto smallestSpan = 1e-12;

    if (values.empty())
        return {};

    const auto sorted = sortedNanLast (values);
    const auto low = quantile (sorted, 0.1);
    const auto span = quantile (sorted, 0.9) - low;

    for (auto& value : values)
        value = span > smallestSpan ? limitNanHigh ((value - low) / span) : 0;

    return values;
}

} // namespace

BeatFeatures beatFeatures (const TrackEnvelope& envelope, double period, double phase)
{
    constexpr auto audible = 0.08;

    const auto frames = static_cast<double> (envelope.rms.size());
    const auto beats = static_cast<std::size_t> (std::max (std::floor ((frames - phase - 1) / period), 0.0));

    std::vector<double> onsets (beats), levels (beats), changes (beats);

    for (std::size_t beat = 0; beat < beats; ++beat)
    {
        const auto frame = static_cast<std::int64_t> (jsRound (static_cast<double> (beat) * period + phase));
        onsets[beat] = envelopePeakAround (envelope.flux, frame);
        levels[beat] = envelopeAt (envelope.rms, frame);
        changes[beat] = beat > 0 ? std::abs (levels[beat] - levels[beat - 1]) : 0;
    }

    BeatFeatures features { robustScaleNanHigh (std::move (onsets)),
                            robustScaleNanHigh (std::move (levels)),
                            robustScaleNanHigh (std::move (changes)),
                            std::vector<double> (beats),
                            std::vector<double> (beats) };
    auto wasAudible = false;

    for (std::size_t beat = 0; beat < beats; ++beat)
    {
        const auto isAudible = features.level[beat] > audible;
        features.toggle[beat] = isAudible != wasAudible ? 1 : 0;
        features.previousOnset[beat] = beat > 0 ? features.onset[beat - 1] : 0;
        wasAudible = isAudible;
    }

    return features;
}

double phaseContrast (const std::vector<double>& values, std::size_t barPhase)
{
    std::array<double, 2> sums {};
    std::array<double, 2> counts {};

    for (std::size_t beat = 0; beat < values.size(); ++beat)
    {
        const auto isDownbeat = beat % beatsPerBar == barPhase;
        sums[isDownbeat] += values[beat];
        counts[isDownbeat] += 1;
    }

    const auto mean = [&] (bool ofDownbeats)
    { return counts[ofDownbeats] > 0 ? sums[ofDownbeats] / counts[ofDownbeats] : 0; };
    return mean (true) - mean (false);
}

std::array<double, 4> trackPhaseScores (const BeatFeatures& features)
{
    std::array<double, beatsPerBar> scores {};

    for (std::size_t phase = 0; phase < beatsPerBar; ++phase)
        scores[phase] = phaseContrast (features.onset, phase) + 0.35 * phaseContrast (features.level, phase)
                        + 0.8 * phaseContrast (features.levelChange, phase)
                        + 1.2 * phaseContrast (features.toggle, phase)
                        + 0.7 * phaseContrast (features.previousOnset, phase);

    return scores;
}

double downbeatConfidence (const std::array<double, 4>& phaseScores)
{
    constexpr auto smallestSpread = 1e-9;

    const auto mean = std::accumulate (phaseScores.begin(), phaseScores.end(), 0.0) / beatsPerBar;
    auto spread = 0.0;

    for (const auto score : phaseScores)
        spread += std::abs (score - mean);

    spread /= beatsPerBar;

    if (spread <= smallestSpread)
        return 0;

    auto sorted = phaseScores;
    std::sort (sorted.begin(), sorted.end(), greaterNanLast);
    return limitNanHigh ((sorted[0] - sorted[1]) / (2 * spread));
}

} // namespace tarnik
