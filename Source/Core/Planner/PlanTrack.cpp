#include "Planner/PlanTrack.h"

#include "Analysis/AnalysisTrack.h"
#include "Analysis/TrackMeasurements.h"

namespace tarnik
{

PlanTrack makePlanTrack (const AnalysisTrack& track, const TrackMeasurement& measurement)
{
    return { track.key,
             track.name,
             track.role,
             track.mark,
             measurement.barRms,
             measurement.barActivity,
             measurement.bars,
             measurement.activeBars,
             measurement.levelHigh,
             measurement.meanRunBars,
             measurement.meanBrightness,
             measurement.meanRisePerLevel };
}

} // namespace tarnik
