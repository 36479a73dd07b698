/*
 * Adds a track to the JSON text inside the "MneG" block by copying the first track's entry under
 * the new track's id. The payload is edited as a separate string and put back behind the header at
 * the end, so a failed search leaves the blocks unchanged. The sizes stored in the payload are
 * rewritten after the insertion, because they depend on its final length.
 */
#include "Logic/LogicDrummerState.h"

#include "Logic/LogicBytes.h"

#include <algorithm>

namespace tarnik
{

// Sixteen bytes give groups of 8-4-4-4-12 digits; a byte 0x3F becomes "3F".
static std::string uuidText (std::string_view id)
{
    constexpr std::string_view digits = "0123456789ABCDEF";
    std::string text;

    for (std::size_t i = 0; i < id.size(); ++i)
    {
        if (i == 4 || i == 6 || i == 8 || i == 10)
            text += '-';

        text += digits[read8 (id, i) >> 4];
        text += digits[read8 (id, i) & 15];
    }

    return text;
}

/** The first entry of the settings without its key: from the quote that closes it to the end of the settings. Empty when
    there is none, or when it holds braces of its own. */
static std::string_view findFirstEntry (std::string_view settings)
{
    constexpr std::string_view start = "\":{\"keepDrumKit";
    const auto at = settings.find (start);

    if (at == std::string_view::npos)
        return {};

    const auto entry = settings.substr (at);
    // The search starts behind the entry's own opening brace, so a closing brace found first ends
    // the entry.
    const auto end = entry.find_first_of ("{}", start.size());
    return end != std::string_view::npos && entry[end] == '}' ? entry.substr (0, end + 1) : std::string_view {};
}

bool writeDrummerState (std::vector<LogicBlockBytes>& blocks, std::string_view trackId, std::string& error)
{
    constexpr std::size_t textStart = 36;

    const auto block =
        std::find_if (blocks.begin(), blocks.end(), [] (const LogicBlockBytes& b) { return b.tag == "MneG"; });
    auto payload = block == blocks.end() ? std::string() : block->bytes.substr (logicBlockHeaderSize);
    const auto lastEntryEnd = payload.find ("}},\"autoSelectRegions\"");
    const std::string firstEntry (findFirstEntry (payload));

    // A missing block leaves the payload empty and ends here too, so `block` is not the end of the
    // list below.
    if (lastEntryEnd == std::string::npos || firstEntry.empty())
    {
        error = "drummer state block is missing";
        return false;
    }

    // The place lies between the two braces: the first closes the last entry, the second the
    // object around the entries. The copied text begins with the quote that closes the id.
    payload.insert (lastEntryEnd + 1, ",\"" + uuidText (trackId) + firstEntry);
    write32 (payload, 0, payload.size());
    write32 (payload, 28, payload.size() - textStart);
    block->bytes.replace (logicBlockHeaderSize, std::string::npos, payload);
    return true;
}

} // namespace tarnik
