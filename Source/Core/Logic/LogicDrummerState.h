#pragma once

#include "Logic/LogicBlocks.h"

namespace tarnik
{

/** Gives a new track an entry among the drummer settings, which Logic keeps for every track: a copy of the first one.
    @param trackId 16 bytes
*/
bool writeDrummerState (std::vector<LogicBlockBytes>& blocks, std::string_view trackId, std::string& error);

} // namespace tarnik
