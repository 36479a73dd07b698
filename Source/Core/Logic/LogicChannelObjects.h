#pragma once

#include "Logic/LogicBlocks.h"

/** The objects that audio tracks play through, and the channel strips behind them.

    Places count from the start of a block's header here. "ivnE" blocks are objects, "OCuA" blocks are channel strips.
*/
namespace tarnik
{

/** An object that an audio track plays through. */
struct AudioChannelObject
{
    std::uint32_t id;
    std::size_t block; ///< its place in the list of blocks
};

constexpr std::uint32_t firstAudioObjectId = 23 * objectIdStep;

std::uint32_t objectId (const LogicBlockBytes& block);

/** All of them by ascending id. */
std::vector<AudioChannelObject> listAudioChannelObjects (const std::vector<LogicBlockBytes>& blocks);

/** Where an object tells the id of its channel strip: 16 bytes. They may lie beyond the end of a damaged block. */
std::size_t stripLinkPlace (const LogicBlockBytes& object);

constexpr std::size_t stripIdPlace = 189; ///< where a channel strip has its own id
constexpr std::size_t stripIdSize = 16;

/** The first channel strip with an id; the end of the list when there is none. */
std::vector<LogicBlockBytes>::const_iterator findChannelStrip (const std::vector<LogicBlockBytes>& blocks,
                                                               std::string_view id);

/** Whether a channel strip waits for an audio track. */
bool isFreeChannelStrip (const LogicBlockBytes& block);

/** Names the objects in the order of their ids; an empty name leaves an object as it is. */
void setAudioTrackNames (std::vector<LogicBlockBytes>& blocks, const std::vector<std::string>& names);

} // namespace tarnik
