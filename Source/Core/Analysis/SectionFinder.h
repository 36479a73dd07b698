#pragma once

#include "Analysis/AnalysisTrack.h"
#include "Analysis/SectionAnalysis.h"
#include "Analysis/TrackMeasurements.h"
#include "Words/Vocabulary.h"

#include <vector>

namespace tarnik::sections
{

/** Finds the sections of a piece and names them in the words of a vocabulary. */
SectionAnalysis findSections (const std::vector<AnalysisTrack>& tracks,
                              const TrackMeasurements& measurements,
                              Vocabulary vocabulary);

} // namespace tarnik::sections
