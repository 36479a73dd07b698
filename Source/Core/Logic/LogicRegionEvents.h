#pragma once

#include "Logic/LogicBlocks.h"
#include "Logic/LogicRegionRequest.h"

/** The events that put regions on the tracks of a Logic project. */
namespace tarnik
{

/** The part of its file that a region plays, in samples. */
struct LogicSourceRange
{
    explicit LogicSourceRange (const LogicRegionRequest& request);

    std::int64_t start;
    std::int64_t length;
};

/** The first event of a region in a list of events, or nothing. */
std::string findRegionEvent (std::string_view events);

/** Makes the event of one region that of another, or tells why that isn't possible.
    @param number that of the new region, counted from 0
*/
bool buildRegionEvent (const LogicProjectData& project,
                       const LogicRegionRequest& request,
                       std::uint32_t number,
                       std::string& event,
                       std::string& reason);

/** The list of events for the regions of the arrangement, or null. */
LogicBlock* findArrangeAudioSequence (LogicProjectData& project);

} // namespace tarnik
