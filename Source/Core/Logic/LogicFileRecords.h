#pragma once

#include "Logic/LogicBlocks.h"
#include "Logic/LogicRegionRequest.h"

/** What a Logic project notes of its audio files, and the names of the regions that play them. */
namespace tarnik
{

/** Makes the block of an audio file ("lFuA") describe the file that a region plays. Returns false, without a change, when
    that isn't possible. */
bool patchAudioFileBlock (LogicBlock& block, const LogicRegionRequest& request, std::string& error);

/** Names a region after its audio file.
    @param bytes the region's block ("gRuA"), header included
    @param identifierPlace set to where its 16-byte identifier is
    @returns false when the name doesn't fit or the identifier is missing
*/
bool writeRegionName (std::string& bytes, std::string_view fileName, std::size_t& identifierPlace);

} // namespace tarnik
