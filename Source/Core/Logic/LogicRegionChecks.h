#pragma once

#include "Logic/LogicRegionRequest.h"

namespace tarnik
{

constexpr std::int64_t regionTimelineStart = 34560; ///< added to the ticks of regions
constexpr std::int64_t latestRegionTick = 0xffffffff - regionTimelineStart;

/** Whether a region can be placed in a project with a sample rate; the reason tells why not. */
bool validateAudioRegion (const LogicRegionRequest& request, std::int32_t projectRate, std::string& reason);

} // namespace tarnik
