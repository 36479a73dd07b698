#include "Analysis/BeatPeaks.h"

#include "Analysis/OnsetEnvelope.h"

#include <algorithm>
#include <cmath>

namespace tarnik
{

BeatPeak beatWindowPeak (std::span<const float> onsetEnvelope, double offsetSeconds, double bpm, int beat)
{
    BeatPeak result { 0, static_cast<double> (beat) };

    if (! (bpm > 0) || beat < 0)
        return result;

    const auto offset = offsetSeconds * onsetFramesPerSecond;
    const auto period = beatPeriodFrames (bpm);
    const auto frameAt = [&] (double position)
    {
        const auto frames = static_cast<double> (onsetEnvelope.size());
        return static_cast<std::size_t> (std::clamp (std::ceil (position), 0.0, frames));
    };

    const auto end = frameAt (beat * period + offset + period);

    for (auto i = frameAt (beat * period + offset); i < end; ++i)
        if (onsetEnvelope[i] > result.peak)
            result = { onsetEnvelope[i], (static_cast<double> (i) - offset) / period };

    return result;
}

int firstHitBar (std::span<const float> onsetEnvelope, double offsetSeconds, double bpm, int bars, int beatsPerBar)
{
    constexpr auto strongShare = 0.1f;

    const auto strongest = onsetEnvelope.empty() ? 0.0f : *std::ranges::max_element (onsetEnvelope);

    if (strongest <= 0 || beatsPerBar <= 0)
        return 1;

    const auto beats = bars * beatsPerBar;
    const auto isStrong = [&] (int beat) {
        return beat < beats && beatWindowPeak (onsetEnvelope, offsetSeconds, bpm, beat).peak >= strongest * strongShare;
    };

    /** The first strong beat from one beat on and before another; the latter if there is none. */
    const auto findStrong = [&] (int from, int end)
    {
        while (from < end && ! isStrong (from))
            ++from;

        return from;
    };

    auto firstSingleHit = 0;

    for (auto bar = 1; bar <= bars; ++bar)
    {
        const auto endOfBar = bar * beatsPerBar;
        const auto hit = findStrong (endOfBar - beatsPerBar, endOfBar);

        if (hit == endOfBar)
            continue;

        if (const auto endOfSearch = hit + beatsPerBar + 1; findStrong (hit + 1, endOfSearch) < endOfSearch)
            return bar;

        if (firstSingleHit == 0)
            firstSingleHit = bar;
    }

    return std::max (firstSingleHit, 1);
}

int clampBarSpan (int wantedBar, int bars, int shownBars)
{
    const auto lastStart = std::max (1, bars - shownBars + 1);
    return std::max (1, std::min (wantedBar, lastStart));
}

} // namespace tarnik
