#include "Saving/AuditionGains.h"

static juce::String gainKey (const Song& song, std::size_t track)
{
    return "track-audition-gain|" + song.source.folder().getFullPathName() + "|"
           + juce::String::fromUTF8 (song.currentMaterial()[track].key.c_str());
}

std::vector<float> loadAuditionGains (const Services& services, const Song& song)
{
    std::vector<float> gains;

    for (const auto track : tarnik::activeTrackIndices (song.currentMaterial()))
    {
        const auto stored = services.library.getConfigValue (gainKey (song, track));
        gains.push_back (stored.isEmpty() ? 1.0f : juce::jlimit (0.0f, 1.0f, stored.getFloatValue()));
    }

    return gains;
}

void saveTrackAuditionGain (Services& services, const Song& song, int track, float gain)
{
    const auto activeTracks = tarnik::activeTrackIndices (song.currentMaterial());

    if (juce::isPositiveAndBelow (track, (int) activeTracks.size()))
        services.library.setConfigValue (gainKey (song, activeTracks[(size_t) track]), juce::String (gain, 7));
}
