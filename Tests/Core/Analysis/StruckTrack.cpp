#include "StruckTrack.h"

#include <cmath>
#include <numbers>

using namespace tarnik;

AnalysisTrack silentTrack (const std::string& role, double seconds)
{
    AnalysisTrack track;
    track.name = track.role = role;
    track.samples.resize (static_cast<std::size_t> (std::round (seconds * analysisSampleRate)));
    return track;
}

void strike (AnalysisTrack& track, double seconds, double loudness)
{
    constexpr auto length = 0.15;
    constexpr auto frequency = 60;
    const auto start = static_cast<std::size_t> (std::round (seconds * analysisSampleRate));

    for (std::size_t i = 0; i < length * analysisSampleRate && start + i < track.samples.size(); ++i)
    {
        const auto time = static_cast<double> (i) / analysisSampleRate;
        const auto sound = std::cos (2 * std::numbers::pi * frequency * time) * (1 - time / length);
        track.samples[start + i] += static_cast<float> (loudness * sound);
    }
}

AnalysisTrack kickTrack (double bpm, double offsetSeconds, int bars)
{
    auto track = silentTrack ("kick", offsetSeconds + bars * 240 / bpm);

    for (auto beat = 0; beat < bars * 4; ++beat)
        strike (track, offsetSeconds + beat * 60 / bpm, beat % 4 == 0 ? 0.9 : 0.6);

    return track;
}
