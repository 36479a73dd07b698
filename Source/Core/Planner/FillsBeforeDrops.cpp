#include "Planner/FillsBeforeDrops.h"

namespace tarnik
{

bool PlanTrack::isFillCandidate() const { return false; }

FillFlags collectFillFlags (const std::vector<PlanTrack>& tracks, bool) { return FillFlags (tracks.size()); }

void moveFillsBeforeDrops (const PlannerInput&,
                           const std::vector<FittedSection>&,
                           const FillFlags&,
                           const PlanContext&,
                           BuildState&)
{
}

} // namespace tarnik
