#include "Rendering/TracksInOrder.h"

#include "Rendering/TrackRender.h"

#include <algorithm>

TracksInOrder::Track TracksInOrder::next()
{
    constexpr int mostSamples = 1 << 26; // of all tracks in memory, where they take 512 MB

    const auto length = std::max (renderLength (inputs, 48000), 1);
    const auto atATime = std::clamp (mostSamples / length, 1, juce::SystemStats::getNumCpus());

    while (static_cast<int> (coming.size()) < atATime)
        coming.push_back (std::async ([this, number = started++] { return render (number); }));

    auto track = coming.front().get();
    coming.pop_front();
    return track;
}

TracksInOrder::Track TracksInOrder::render (std::size_t number) const
{
    Track track;
    track.ok = renderTrackCore (inputs, number, track.audio, track.sampleRate, cancelled);
    return track;
}
