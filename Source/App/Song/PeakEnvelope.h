#pragma once

#include <vector>

/** The picture of a track's sound. One without values stands for a track that can't be drawn. */
struct PeakEnvelope
{
    std::vector<float> values; ///< highest sample of each piece of a bar, bar after bar
    int pointsPerBar = 0;
    float peak = 0; ///< the highest of the values
};
