#pragma once

#include "Logic/LogicBlocks.h"

/** The markers above the tracks of a Logic project, which name its sections. */
namespace tarnik
{

struct LogicMarker
{
    double quarters = 0; ///< position in quarter notes from the start of the project
    std::string name; ///< UTF-8
};

/** Replaces the markers of a project.
    @param textBlocks set to the number of names written
    @returns how many markers were left out
*/
int writeMarkers (LogicProjectData& project, const std::vector<LogicMarker>& markers, int& textBlocks);

/** A marker's name as the RTF document that Logic keeps it in. */
std::string markerRtf (std::string_view name);

/** Added to the ticks of markers, tempo and song end. */
constexpr std::uint32_t timelineStart = 38400;

} // namespace tarnik
