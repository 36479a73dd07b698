#pragma once

#include "Rendering/ExportInputs.h"

/** A piece of a track's file that plays in a version: a clip, or the tail behind one. */
struct TrackSegment
{
    std::int64_t start = 0; ///< its first sample in the version
    std::int64_t sourceStart = 0; ///< its first sample in the file
    std::int64_t length = 0;
    float gain = 1; ///< 1 = unchanged
    std::int64_t fadeIn = 0; ///< samples that it takes to rise out of silence
    std::int64_t rampOut = 0; ///< samples at its end in which the gain changes
    float endGain = 0; ///< what the gain changes to
    double tailLength = 0; ///< samples in which a tail decays; 0 for a clip

    /** Brings some of its samples to their gains.
        @param first number of the first one in the segment
    */
    void applyGain (juce::AudioBuffer<float>& samples, std::int64_t first, int count) const;

private:
    float gainAt (std::int64_t sample) const;
};

/** The segments that a track of a version consists of, cut where its file ends. Where a loop sounds on, they may reach
    a moment beyond.
    @param track number of the track in the version
    @param file  its file
*/
std::vector<TrackSegment> trackSegments (const ExportInputs& inputs, std::size_t track, juce::AudioFormatReader& file);
