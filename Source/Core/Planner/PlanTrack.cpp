#include "Planner/PlanTrack.h"

#include "Analysis/AnalysisTrack.h"
#include "Analysis/TrackMeasurements.h"
#include "Words/NoteText.h"

namespace tarnik
{

PlanTrack makePlanTrack (const AnalysisTrack& track, const TrackMeasurement& measurement)
{
    return { track.key,
             track.name,
             track.role,
             track.mark,
             measurement.pauses,
             measurement.barRms,
             measurement.barActivity,
             measurement.bars,
             measurement.activeBars,
             measurement.levelHigh,
             measurement.meanRunBars,
             measurement.meanBrightness,
             measurement.meanRisePerLevel };
}

std::string joinTrackNames (const std::vector<PlanTrack>& tracks, const std::vector<std::uint64_t>& numbers)
{
    std::vector<std::string> names;

    for (const auto number : numbers)
        names.push_back (tracks[number].name);

    return joinWithCommas (names);
}

} // namespace tarnik
