#pragma once

#include "Plan/QvxExportPlan.h"
#include "Planner/Lane.h"

/** The bars in which two renders of a track differ audibly; bar 1 is at index 0. Where one of them ends or lacks a channel,
    it counts as silent. */
std::vector<bool> changedBarsBitset (const juce::AudioBuffer<float>& a,
                                     const juce::AudioBuffer<float>& b,
                                     double secondsPerBar,
                                     double sampleRate);

/** The bars that are set, those that follow each other as one range. */
std::vector<tarnik::BarRange> barRunsFromBitset (const std::vector<bool>& bars);

/** What is left of clips when nothing may play within some bars. Tails are dropped, and so are pieces that are too short to
    be heard. */
std::vector<QvxExportPlan::Clip> clipsOutsideBarRanges (const std::vector<QvxExportPlan::Clip>& clips,
                                                        const std::vector<tarnik::BarRange>& ranges,
                                                        double secondsPerBar);
