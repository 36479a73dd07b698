#pragma once

#include "Rendering/ExportInputs.h"

#include <deque>
#include <future>

/** Renders the tracks of a version in the background, a few ahead of the one that is asked for. */
class TracksInOrder
{
public:
    struct Track
    {
        bool ok = false; ///< it could be rendered
        juce::AudioBuffer<float> audio;
        double sampleRate = 0;
    };

    /** The inputs must outlive this object. */
    TracksInOrder (const ExportInputs& inputsToRender, const CancelFlag& cancelFlag)
        : inputs (inputsToRender),
          cancelled (cancelFlag)
    {
    }

    /** Waits for the next track. */
    Track next();

private:
    Track render (std::size_t number) const;

    const ExportInputs& inputs;
    const CancelFlag cancelled;
    std::size_t started = 0;
    std::deque<std::future<Track>> coming;
};
