#pragma once

#include "Basics/CancelFlag.h"
#include "Gestures/Gestures.h"
#include "Transitions/ClipPlacement.h"

#include <JuceHeader.h>

#include <cstdint>
#include <span>

/** Reverse swells: a short sound in a large room, played backwards, so that it grows towards a drop. */
namespace QvxSwellRender
{
/** The sound of one swell. */
struct ClipAudio
{
    bool ok = false; ///< there is a sound
    bool cancelled = false; ///< rendering was cancelled
    juce::AudioBuffer<float> audio; ///< one channel for a mono source, otherwise two
    double sampleRate = 0; ///< that of the source
    double targetBar = 0; ///< where it ends in the version
    double clipBars = 0; ///< its length in bars

    /** Adds it to a signal of the same sample rate; false when none of it lies there. Channels that it lacks repeat its
        last one.
    */
    bool addToBuffer (const ClipTiming& timing, juce::AudioBuffer<float>& target) const;

    /** Adds it to a mono signal at 22050 Hz, whatever its own sample rate; false when none of it lies there. */
    bool addToMonoMix (const ClipTiming& timing, std::span<float> target) const;
};

/** A swell of a version. */
struct FinishedClip
{
    std::uint64_t track = 0; ///< number of the track in the version
    std::size_t index = 0; ///< place among the swells of the version
    ClipAudio clip;
};
} // namespace QvxSwellRender

/** Renders a swell from a file.
    @param offsetSeconds where bar 1 starts in the file
*/
QvxSwellRender::ClipAudio renderSwellClip (juce::AudioFormatReader& reader,
                                           double secondsPerBar,
                                           double offsetSeconds,
                                           const tarnik::gestures::ReverseSwell& swell,
                                           const CancelFlag& cancelled = {});

/** The same from a signal in memory. */
QvxSwellRender::ClipAudio renderSwellClipAudio (const juce::AudioBuffer<float>& source,
                                                double sampleRate,
                                                double secondsPerBar,
                                                double offsetSeconds,
                                                const tarnik::gestures::ReverseSwell& swell,
                                                const CancelFlag& cancelled = {});
