#pragma once

#include <span>
#include <vector>

namespace tarnik
{

/** A stretch in which a track makes no sound that counts, in bars that begin with 1. */
struct TrackPause
{
    double start = 0;
    double end = 0;
};

/** Finds the pauses of a track that are longer than a consonant. The first begins two bars before its sound, the last ends two
    bars after it. Samples in a sequencer have none: they begin and end with the bars, like instruments.
    @param loudness level of the loud bars
*/
std::vector<TrackPause>
    findPauses (std::span<const float> samples, double secondsPerBar, double offsetSeconds, double loudness);

} // namespace tarnik
