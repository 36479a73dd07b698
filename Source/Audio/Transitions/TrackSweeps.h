#pragma once

#include "Basics/CancelFlag.h"
#include "Gestures/Gestures.h"
#include "Transitions/ClipPlacement.h"

#include <JuceHeader.h>

#include <span>

/** Runs the filter sweeps of a track over its signal.
    @param track number of the track in the version
    @return the number of sweeps that were finished
*/
int applyFilterSweepsMono (const tarnik::gestures::Gestures& gestures,
                           const ClipTiming& timing,
                           std::uint64_t track,
                           std::span<float> signal,
                           const CancelFlag& cancelled = {});

/** The same with several channels. */
int applyFilterSweeps (const tarnik::gestures::Gestures& gestures,
                       const ClipTiming& timing,
                       std::uint64_t track,
                       juce::AudioBuffer<float>& signal,
                       const CancelFlag& cancelled = {});
