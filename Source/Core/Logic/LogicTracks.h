#pragma once

#include "Logic/LogicBlocks.h"

/** The audio tracks of a Logic project. */
namespace tarnik
{

/** How many audio tracks a project can have. */
int countAudioTracks (const LogicProjectData& project);

/** Gives a project this many audio tracks and names them in order. Returns false, without a change, when that fails.
    @param twoTracks the same project with a second audio track; it takes the project's place when more than one is needed
*/
bool growAudioTracks (LogicProjectData& project,
                      const LogicProjectData& twoTracks,
                      int count,
                      const std::vector<std::string>& names,
                      std::string& error);

} // namespace tarnik
