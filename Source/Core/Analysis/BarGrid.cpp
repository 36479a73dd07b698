#include "Analysis/BarGrid.h"

#include "Numbers/NumberRules.h"

#include <algorithm>

namespace tarnik
{

std::vector<std::int64_t> barStartSamples (std::uint64_t sampleCount, double bpm, double offsetSeconds)
{
    constexpr auto toleratedGap = 0.02;

    const auto end = static_cast<std::int64_t> (sampleCount);
    const auto first = static_cast<std::int64_t> (jsRound (analysisSampleRate * offsetSeconds));
    std::vector starts { first };

    if (! (bpm > 0))
        return starts;

    const auto barLength = secondsPerBarAt (bpm) * analysisSampleRate;
    const auto bars = jsRound (static_cast<double> (end - first) / barLength);

    for (auto bar = 1.0; bar <= bars; ++bar)
        starts.push_back (first + static_cast<std::int64_t> (jsRound (bar * barLength)));

    if (starts.size() > 1 && starts.back() > end
        && static_cast<double> (starts.back() - end) <= toleratedGap * barLength)
        starts.back() = end;

    while (starts.size() > 1 && starts.back() > end)
        starts.pop_back();

    return starts;
}

std::uint64_t maxBarCount (const std::vector<AnalysisTrack>& tracks, double bpm, double offsetSeconds)
{
    std::uint64_t bars = 0;

    for (const auto& track : tracks)
        bars = std::max (bars, std::uint64_t { barStartSamples (track.samples.size(), bpm, offsetSeconds).size() - 1 });

    return bars;
}

} // namespace tarnik
