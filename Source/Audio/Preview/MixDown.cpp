#include "Preview/MixDown.h"

#include <algorithm>
#include <atomic>

static bool isSet (const std::vector<bool>& flags, std::size_t index) { return index < flags.size() && flags[index]; }

std::vector<HeardTrack> heardTracks (const MixRequest& request, std::size_t limit)
{
    const auto soloEnd = request.solo.begin() + static_cast<std::ptrdiff_t> (std::min (limit, request.solo.size()));
    const auto anySolo = std::find (request.solo.begin(), soloEnd, true) != soloEnd;
    const auto active = activeMixTrackIndices (request.tracks);
    std::vector<HeardTrack> heard;

    for (std::size_t i = 0; i < std::min (limit, active.size()); ++i)
        if (! isSet (request.mute, i) && (! anySolo || isSet (request.solo, i)))
            heard.push_back ({ i,
                               &request.tracks[active[i]],
                               i < request.gains.size() ? std::clamp (request.gains[i], 0.0f, 1.0f) : 1.0f });

    return heard;
}

/** Two parts of a mix may meet within a block. */
static void raiseTo (float& level, float value)
{
    std::atomic_ref shared (level);

    for (auto current = shared.load(); current < value && ! shared.compare_exchange_weak (current, value);)
        ;
}

void addToMix (const HeardTrack& heard, std::span<const float> signal, std::size_t start, QvxMix& mix)
{
    auto& levels = mix.trackLevels[heard.track->index];

    while (! signal.empty())
    {
        const auto block = start / QvxMix::levelBlock;
        const auto length = std::min ((block + 1) * QvxMix::levelBlock - start, signal.size());

        juce::FloatVectorOperations::addWithMultiply (&mix.samples[start], signal.data(), heard.gain, length);
        const auto range = juce::FloatVectorOperations::findMinAndMax (signal.data(), length);
        raiseTo (levels[block], heard.gain * std::max (-range.getStart(), range.getEnd()));

        start += length;
        signal = signal.subspan (length);
    }
}
