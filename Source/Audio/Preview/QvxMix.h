#pragma once

#include <JuceHeader.h>

#include <memory>
#include <vector>

/** What the player plays. Once built it never changes, so all threads may read it. */
struct QvxMix
{
    /** Samples that one entry of trackLevels stands for. */
    static constexpr std::size_t levelBlock = 512;

    std::vector<float> samples; ///< mono at 22050 Hz
    std::vector<std::vector<float>> trackLevels; ///< peak of each block as it sounds in the mix, for every track
};

/** A preview mix and how it came about. */
struct BuiltMix
{
    std::shared_ptr<QvxMix> mix; ///< null when empty
    bool empty = false; ///< there is nothing to play
    bool versionMode = false; ///< it plays a version, not the material as it arrived
    double secondsPerBar = 0; ///< length of a bar
    double offsetSeconds = 0; ///< where bar 1 starts
    int trackCount = 0; ///< tracks of the material, unused ones included
    int clipCount = 0; ///< pieces of rolls
    int sweepCount = 0; ///< filter sweeps, counted for every track that they act on
    int swellCount = 0; ///< reverse swells
    double buildMs = 0; ///< time that the build took
    std::vector<juce::String> notes; ///< lines for the log
};
