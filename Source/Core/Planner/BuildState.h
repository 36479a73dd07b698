#pragma once

#include "Planner/ArrangementVersion.h"

#include <cstdint>
#include <vector>

namespace tarnik
{

/** Some bars of one track. */
struct TrackRange
{
    std::uint64_t track = 0; ///< number of the track
    BarRange bars;
};

/** The version under construction, which the rules change one after another. */
struct BuildState
{
    std::vector<Lane> lanes; ///< one for each track
    std::vector<ProposalNote> notes; ///< what the rules did so far
    std::vector<int> announcedBars; ///< bars whose change of section is announced
    std::vector<int> pauseBars; ///< where tracks take a breath
    std::vector<TrackRange> pauses; ///< in which no later rule may bring the tracks back
    int breakdownStart = 0; ///< first bar of the built breakdown; 0 without one
    int breakdownBars = 0; ///< its length
    int outroStart = 0; ///< first bar of the outro; 0 without one
    std::vector<std::uint64_t> breakdownCarriers; ///< tracks that carry the built breakdown
    std::vector<std::uint64_t> fallbackCarriers; ///< tracks that carry it when there are no such carriers
    int breakdownLead = -1; ///< track that rises from the breakdown into the drop; -1 without one
    int kickDropBar = 0; ///< bar in which the kick drops out before a drop; 0 without one
    std::vector<BarRange> reservedRanges; ///< solo sections without vocals, in which no track takes a pause
};

} // namespace tarnik
