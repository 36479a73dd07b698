#pragma once

#include "Logic/LogicBlocks.h"
#include "Logic/LogicRegionRequest.h"

/** The regions on the tracks of a Logic project. */
namespace tarnik
{

struct LogicRegionReport
{
    int written = 0;
    int leftOut = 0;
    std::vector<std::string> reasons; ///< why regions were left out, in their order
};

/** Places regions on the audio tracks of a project, and gives the project the sample rate of the first valid one.
    @param prototype a project with one region, from which the new ones are copied
*/
LogicRegionReport writeAudioRegions (LogicProjectData& project,
                                     const LogicProjectData& prototype,
                                     std::vector<LogicRegionRequest> requests);

} // namespace tarnik
