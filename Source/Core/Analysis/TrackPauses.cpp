#include "Analysis/TrackPauses.h"

#include "Analysis/AnalysisTrack.h"

#include <algorithm>
#include <cmath>

namespace tarnik
{

/** Whether nearly all sounds begin with a sixteenth of a bar, as samples do in a sequencer. Nobody sings so exactly, but a short
    rap may come close.
*/
static bool isSequenced (const std::vector<TrackPause>& pauses)
{
    constexpr auto enoughSounds = 16;
    const auto beginsSixteenth = [] (const TrackPause& pause)
    { return std::abs (16 * pause.end - std::round (16 * pause.end)) < 0.1; };
    const auto sounds = std::ssize (pauses) - 1; // none follows the last pause

    return sounds >= enoughSounds
           && 10 * std::count_if (pauses.begin(), pauses.end() - 1, beginsSixteenth) >= 9 * sounds;
}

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
    return isSequenced (pauses) ? std::vector<TrackPause> {} : pauses;
}

} // namespace tarnik
