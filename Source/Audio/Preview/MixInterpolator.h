#pragma once

#include <span>
#include <vector>

/** Reads a mix between its samples, for devices that run at another rate. Treble keeps its level, and the mirror of the
    music that lies above the mix's own range stays out of hearing.
*/
class MixInterpolator
{
public:
    MixInterpolator();

    /** The value at a place, in samples of the mix. On a sample it is that sample; outside the mix there is silence. */
    float valueAt (std::span<const float> samples, double position) const;

private:
    const std::vector<float> weights; ///< those for each place between two samples, one place after the other
};
