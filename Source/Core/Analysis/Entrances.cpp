#include "Analysis/Entrances.h"

#include "Numbers/Quantiles.h"

#include <algorithm>
#include <cmath>

namespace tarnik
{

/** The level of a track, 1 = loud, added up to each frame. */
static std::vector<double> sumLevels (const TrackEnvelope& envelope)
{
    const auto sorted = sortedNanLast (std::vector<double> (envelope.rms.begin(), envelope.rms.end()));
    const auto loud = sorted.empty() ? 0 : std::max (quantile (sorted, 0.95), silenceLevel);
    std::vector<double> sums (1);

    for (const auto level : envelope.rms)
        sums.push_back (sums.back() + std::min (level / loud, 1.0));

    return sums;
}

Entrances::Entrances (const std::vector<TrackEnvelope>& envelopes, const Workers& workers)
    : levelSums (workers.transform (envelopes, sumLevels))
{
}

std::vector<double> Entrances::risesAtBeats (double period, double firstBeat) const
{
    std::size_t frames = 0;

    for (const auto& sums : levelSums)
        frames = std::max (frames, sums.size());

    const auto barLength = period * beatsPerBar;
    const auto beats = std::max (0.0, (static_cast<double> (frames) - firstBeat) / period);
    std::vector<double> rises (static_cast<std::size_t> (beats));

    for (auto beat = beatsPerBar; beat + beatsPerBar <= rises.size(); ++beat)
    {
        const auto frame = firstBeat + static_cast<double> (beat) * period;

        for (const auto& sums : levelSums)
        {
            const auto sumAt = [&] (double position)
            { return sums[std::min (sums.size() - 1, static_cast<std::size_t> (std::lround (position)))]; };

            const auto before = sumAt (frame) - sumAt (frame - barLength);
            const auto after = sumAt (frame + barLength) - sumAt (frame);
            rises[beat] += std::max (0.0, after - before) / barLength;
        }
    }

    return rises;
}

std::array<double, beatsPerBar> Entrances::at (double period, double firstBeat) const
{
    constexpr std::ptrdiff_t neighbours = 2;
    constexpr std::size_t fewestBars = 16;

    const auto rises = risesAtBeats (period, firstBeat);

    // In so short a piece a single entrance would decide.
    if (rises.size() < fewestBars * beatsPerBar)
        return {};

    std::array<double, beatsPerBar> shares {};
    auto total = 1.0; // a single track that comes in tells little

    for (auto beat = neighbours; beat + neighbours < std::ssize (rises); ++beat)
    {
        const auto rise = rises.begin() + beat;

        // The bars around an entrance differ as well, but less.
        if (std::max_element (rise - neighbours, rise + neighbours + 1) != rise)
            continue;

        shares[static_cast<std::size_t> (beat) % beatsPerBar] += *rise;
        total += *rise;
    }

    for (auto& share : shares)
        share /= total;

    return shares;
}

} // namespace tarnik
