#pragma once

#include "Logic/LogicMarkers.h"

/** Tempo, time signature and end of a Logic project. */
namespace tarnik
{

struct TempoPoint
{
    std::int32_t tick = 0; ///< where the tempo begins
    double beatsPerMinute = 0;
};

struct SignaturePoint
{
    std::int32_t tick = 0; ///< where the signature begins
    std::int32_t numerator = 4;
    std::int32_t denominator = 4;
};

/** What `writeTempoMap` did. */
struct LogicTempoResult
{
    int tempoEvents = 0;
    int tempoPointsLeftOut = 0;
    int markerTexts = 0;
    int markersLeftOut = 0;
    std::string error; ///< why the project can't be used any more; empty on success
};

/** Gives a project one tempo, one time signature and its markers. */
LogicTempoResult writeTempoMap (LogicProjectData& project,
                                double beatsPerMinute,
                                int numerator,
                                int denominator,
                                const std::vector<LogicMarker>& markers);

/** The events of a tempo map; none unless it has a valid tempo from tick 0 on.
    @param leftOut set to the number of points that can't be stored
*/
std::string buildTempoEvents (std::vector<TempoPoint> points, int& leftOut);

/** Moves the end of a project behind a tick, at least to the end of the following bar. An end that lies later already
    stays. Returns false, without a change, when the project doesn't tell its end in the known places. */
bool setSongEnd (LogicProjectData& project, std::uint64_t endTick, std::vector<SignaturePoint> signatures);

} // namespace tarnik
