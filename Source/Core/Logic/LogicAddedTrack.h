#pragma once

#include "Logic/LogicBlocks.h"

/** One more audio track in a Logic project.

    "karT" blocks are rows: those of the arrangement show a track each, those of the mixer a channel each.
*/
namespace tarnik
{

/** Adds a track that is a copy of the last audio track. After a failure the blocks are of no use any more.
    @param idCounter counts the ids given to new tracks; it starts at 0 and serves all tracks that a project gets
*/
bool addAudioTrack (std::vector<LogicBlockBytes>& blocks, std::uint64_t& idCounter, std::string& error);

bool isArrangementRow (const LogicBlockBytes& block);

} // namespace tarnik
