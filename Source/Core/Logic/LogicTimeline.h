#pragma once

#include "Logic/LogicMarkers.h"

/** Tempo, time signature and end of a Logic project. */
namespace tarnik
{

/** What `writeTempoMap` did. */
struct LogicTempoResult
{
    int markerTexts = 0;
    int markersLeftOut = 0;
    std::string error; ///< why the project can't be used any more; empty on success
};

/** Gives a project one tempo, bars of four beats and its markers. */
LogicTempoResult
    writeTempoMap (LogicProjectData& project, double beatsPerMinute, const std::vector<LogicMarker>& markers);

/** Moves the end of a project behind a tick, at least to the end of the following bar. An end that lies later already
    stays. Returns false, without a change, when the project doesn't tell its end in the known places. */
bool setSongEnd (LogicProjectData& project, std::uint64_t endTick);

} // namespace tarnik
