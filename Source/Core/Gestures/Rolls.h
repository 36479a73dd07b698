#pragma once

#include "Gestures/GesturePlanInput.h"
#include "Gestures/Gestures.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace tarnik::gestures
{

/** The short sound that all rolls of a version repeat. */
struct RollSnippet
{
    std::uint64_t track = 0; ///< track that it is cut from
    double source = 1; ///< where it starts in the material, in bars counted from 1
};

/** Looks for the clearest attack in the first tracks of equal rank, and records how each of them did. */
std::optional<RollSnippet>
    findRollSnippet (const GesturePlanInput& input, CutSource source, std::vector<SnippetCandidate>& search);

/** Places the roll before a drop, 2 dB below the mix at its start and rising from there. Notes tell what couldn't be done.

    @param barsBefore  length of the section that the roll has to fit into
*/
void placeRoll (const GesturePlanInput& input,
                const GestureSwitches& switches,
                const std::optional<RollSnippet>& snippet,
                int dropBar,
                int barsBefore,
                Gestures& gestures);

} // namespace tarnik::gestures
