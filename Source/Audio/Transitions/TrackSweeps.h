#pragma once

#include "Basics/CancelFlag.h"
#include "Gestures/SweepFilter.h"
#include "Transitions/ClipPlacement.h"

#include <JuceHeader.h>

#include <span>

/** The filter of a sweep at a moment, from 0 at its start to 1 at the drop. Peak and depth are those of the track. */
tarnik::gestures::Butterworth4 sweepFilterAt (const tarnik::gestures::FilterSweep& sweep,
                                              double progress,
                                              const ClipTiming& timing,
                                              double peak,
                                              double depth);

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
