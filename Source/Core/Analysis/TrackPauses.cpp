#include "Analysis/TrackPauses.h"

#include "Analysis/AnalysisTrack.h"

#include <cmath>

namespace tarnik
{

std::vector<TrackPause>
    findPauses (std::span<const float> samples, double secondsPerBar, double offsetSeconds, double loudness)
{
    constexpr auto consonant = 0.05; // in seconds
    constexpr std::size_t step = 64; // enough samples of each sound are left
    std::vector<TrackPause> pauses;
    auto lastSound = -2 * secondsPerBar;

    const auto addPause = [&] (double end)
    {
        if (end - lastSound > consonant)
            pauses.push_back (
                { 1 + (lastSound - offsetSeconds) / secondsPerBar, 1 + (end - offsetSeconds) / secondsPerBar });

        lastSound = end;
    };

    for (std::size_t i = 0; i < samples.size(); i += step)
        if (std::abs (samples[i]) >= loudness / 4)
            addPause (static_cast<double> (i) / analysisSampleRate);

    addPause (static_cast<double> (samples.size()) / analysisSampleRate + 2 * secondsPerBar);
    return pauses;
}

} // namespace tarnik
