#pragma once

#include "Basics/CancelFlag.h"
#include "Gestures/Gestures.h"
#include "Transitions/ClipPlacement.h"

#include <JuceHeader.h>

#include <span>

/** Adds a clip, which must lie within both signals. */
void addClip (std::span<const float> source, const ClipSpan& clip, std::span<float> target);

/** Adds the rolls that are cut from a track.
    @param track  number of the track in the version
    @param source its signal
    @return the number of pieces that were added
*/
int addTrackClipsMono (const tarnik::gestures::Gestures& gestures,
                       std::uint64_t track,
                       std::span<const float> source,
                       const ClipTiming& timing,
                       std::span<float> target);

/** The same with all channels of a file. Target channels that the file lacks repeat its last one. */
int renderTrackClips (const tarnik::gestures::Gestures& gestures,
                      std::uint64_t track,
                      juce::AudioFormatReader& reader,
                      const ClipTiming& timing,
                      juce::AudioBuffer<float>& target,
                      const CancelFlag& cancelled = {});
