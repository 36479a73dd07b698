#pragma once

#include "Preview/MixRequest.h"
#include "Preview/QvxMix.h"

#include <cstddef>
#include <span>
#include <vector>

/** A track that can be heard. */
struct HeardTrack
{
    std::size_t number; ///< place among the tracks that are used
    const MixTrack* track;
    float gain; ///< its volume, 0..1
};

/** The tracks that aren't muted; when any is soloed, only those that are. Tracks from `limit` on don't count. */
std::vector<HeardTrack> heardTracks (const MixRequest& request, std::size_t limit);

/** Adds some of a track to the mix and keeps how loud it is there. Several threads may do so at once, each for another
    part of the mix.
*/
void addToMix (const HeardTrack& heard, std::span<const float> signal, std::size_t start, QvxMix& mix);
