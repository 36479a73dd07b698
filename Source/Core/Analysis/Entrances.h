#pragma once

#include "Analysis/BeatGrid.h"
#include "Analysis/OnsetEnvelope.h"

#include <array>
#include <vector>

namespace tarnik
{

/** On which beat of the bar tracks come in or grow louder, which is mostly the first. This tells it where the kicks are the
    same on all beats.
*/
class Entrances
{
public:
    Entrances() = default;
    explicit Entrances (const std::vector<TrackEnvelope>& envelopes, const Workers& workers = {});

    /** The share of the entrances on each of the four beats; all of them small where hardly anything comes in.
        @param period    onset frames between two beats
        @param firstBeat onset frames before the first of the four beats
    */
    std::array<double, beatsPerBar> at (double period, double firstBeat) const;

private:
    /** For each beat how much louder the tracks are in the bar after it than in the bar before. */
    std::vector<double> risesAtBeats (double period, double firstBeat) const;

    std::vector<std::vector<double>> levelSums; ///< for each track its level, 1 = loud, added up to each frame
};

} // namespace tarnik
