/*
 * Pairs object blocks ("ivnE") with channel strips ("OCuA") through a 16-byte strip id that both
 * hold, and uses the pairs to name audio tracks. An object counts as an audio one when its numeric
 * id fits and its link leads to an audio strip. The resulting list holds indices into the vector
 * of blocks, so it must be made again once blocks are added or removed. Names vary in length, so
 * whatever stands behind one in an object has to be located through the name's current length.
 */
#include "Logic/LogicChannelObjects.h"

#include "Logic/LogicBytes.h"

#include <algorithm>

namespace tarnik
{

constexpr std::size_t stripSize = stripIdPlace + stripIdSize;
constexpr std::size_t namePlace = 194; ///< of an object

std::uint32_t objectId (const LogicBlockBytes& block) { return read32 (block.bytes, 8); }

// A stored name of 5 bytes takes 6 with its padding, so the link is at 194 + 2 + 6 + 287 = 489.
std::size_t stripLinkPlace (const LogicBlockBytes& object)
{
    return namePlace + 2 + paddedNameLength (object.bytes, namePlace) + 287;
}

std::vector<LogicBlockBytes>::const_iterator findChannelStrip (const std::vector<LogicBlockBytes>& blocks,
                                                               std::string_view id)
{
    return std::find_if (blocks.begin(),
                         blocks.end(),
                         [&] (const LogicBlockBytes& block)
                         {
                             return block.tag == "OCuA" && block.bytes.size() >= stripSize
                                    && std::string_view (block.bytes).substr (stripIdPlace, stripIdSize) == id;
                         });
}

static bool isAudioStrip (const LogicBlockBytes& strip) { return read16 (strip.bytes, 112) == 0xf7ab; }

bool isFreeChannelStrip (const LogicBlockBytes& block)
{
    // The size is exactly 205 here, so the search from 189 covers just the 16 id bytes: a free
    // strip has an id of zeros.
    return block.tag == "OCuA" && block.bytes.size() == stripSize && isAudioStrip (block)
           && read16 (block.bytes, 60) == 0 && block.bytes.find_first_not_of ('\0', stripIdPlace) == std::string::npos;
}

static bool isAudioChannelObject (const std::vector<LogicBlockBytes>& blocks, const LogicBlockBytes& block)
{
    const auto id = objectId (block);
    const auto link = stripLinkPlace (block);

    if (block.tag != "ivnE" || id < firstAudioObjectId || id % objectIdStep != 0
        || ! holdsBytes (block.bytes, link, stripIdSize))
        return false;

    const auto strip = findChannelStrip (blocks, std::string_view (block.bytes).substr (link, stripIdSize));
    return strip != blocks.end() && isAudioStrip (*strip);
}

std::vector<AudioChannelObject> listAudioChannelObjects (const std::vector<LogicBlockBytes>& blocks)
{
    std::vector<AudioChannelObject> objects;

    for (std::size_t i = 0; i < blocks.size(); ++i)
        if (isAudioChannelObject (blocks, blocks[i]))
            objects.push_back ({ objectId (blocks[i]), i });

    // setAudioTrackNames matches names to this order by position; equal ids keep the order of
    // their blocks.
    std::stable_sort (objects.begin(),
                      objects.end(),
                      [] (const AudioChannelObject& first, const AudioChannelObject& second)
                      { return first.id < second.id; });
    return objects;
}

/** A name that fits into its field, without a broken character at the end. */
static std::string_view shortenName (std::string_view name)
{
    constexpr std::size_t longest = 0xffff;

    if (name.size() <= longest)
        return name;

    // `name[length]` is the first byte cut off. While it continues a character, the cut moves
    // back: with a three-byte character starting at 65534, 65534 bytes are kept.
    auto length = longest;

    while (length > 0 && (name[length] & 0xc0) == 0x80)
        --length;

    return name.substr (0, length);
}

static void setChannelObjectName (LogicBlockBytes& object, std::string_view name)
{
    // Length field and padding are replaced along with the name, so the bytes behind them move
    // when the padded size changes.
    const auto oldSize = 2 + paddedNameLength (object.bytes, namePlace);

    if (holdsBytes (object.bytes, namePlace, oldSize))
        object.bytes.replace (namePlace, oldSize, nameField (shortenName (name)));
}

void setAudioTrackNames (std::vector<LogicBlockBytes>& blocks, const std::vector<std::string>& names)
{
    const auto objects = listAudioChannelObjects (blocks);

    for (std::size_t i = 0; i < std::min (objects.size(), names.size()); ++i)
        if (! names[i].empty())
            setChannelObjectName (blocks[objects[i].block], names[i]);
}

} // namespace tarnik
