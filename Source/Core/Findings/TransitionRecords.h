#pragma once

#include "Words/OptionalNumber.h"

#include <string>

namespace tarnik
{

/** How the last bar of a section prepares the next one. The thresholds are the same for the whole piece. */
struct BoundaryPreparation
{
    int bar = 0; ///< first bar of the new section
    std::string fromLabel; ///< label of the section before
    std::string toLabel; ///< label of the new section
    OptionalNumber kickChange; ///< kick in the last bar against the section's mean; missing without a kick
    double onsetRise = 0; ///< onsets in the last bar against the section's mean
    double effectRise = 0; ///< effects in the last two bars against the section's mean
    OptionalNumber kickThreshold; ///< how far the kick must thin out to be a sign
    OptionalNumber onsetThreshold; ///< how far the onsets must rise
    OptionalNumber effectThreshold; ///< how far the effects must rise
    bool prepared = false; ///< at least one sign exceeds its threshold
    double strength = 0; ///< largest ratio of a sign to its threshold; may be infinite
};

/** The change from one kind of section to the next, with what reference songs do there. */
struct SectionTransition
{
    std::string fromLabel; ///< label of the earlier section
    int fromStartBar = 0; ///< its first bar
    int fromEndBar = 0; ///< its last bar
    std::string toLabel; ///< label of the later section
    int toStartBar = 0; ///< its first bar
    bool known = false; ///< the reference songs have a probability for this change
    double probability = 0; ///< that probability
    int fromCaseCount = 0; ///< sections of the earlier kind in the reference songs
    int corpusSize = 0; ///< number of reference songs
};

} // namespace tarnik
