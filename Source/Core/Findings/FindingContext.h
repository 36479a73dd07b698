#pragma once

#include "Analysis/SectionSummary.h"
#include "Findings/AssessedTrack.h"
#include "Findings/ComparisonRecords.h"
#include "Findings/LevelActivityStats.h"
#include "Findings/TransitionRecords.h"

#include <cstdint>
#include <vector>

namespace tarnik
{

/** All that the checks read. */
struct FindingContext
{
    std::vector<TrackLevelRow> trackLevels; ///< every track of the material
    std::vector<AssessedTrack> assessedTracks; ///< the active tracks
    std::vector<SectionSummary> sections; ///< the detected sections
    std::vector<SectionTransition> transitions; ///< changes from one kind of section to the next
    std::vector<BoundaryPreparation> preparations; ///< how each change is prepared
    std::vector<AdjacentComparison> adjacentComparisons; ///< neighbouring sections
    std::vector<RepeatedComparison> repeatedComparisons; ///< repetitions of a label
    LevelActivityStats levelStats; ///< figures of the whole piece
    std::uint64_t barCount = 0; ///< bars of the piece
    double secondsPerBar = 0; ///< length of a bar
    bool withholdStructure = false; ///< loop material: drop the findings on structure
    bool preferImportantBoundary = false; ///< name the most important unprepared change, not the weakest
    bool firstDropSwitch = false; ///< check when the first drop comes
};

} // namespace tarnik
