/*
 * Rewrites the records that tie a project to an audio file: the file's own block and the name in a
 * region's block. For the file's block, header and payload are joined, the name is replaced first,
 * and the place behind it is where the search for the remaining facts begins. That order matters
 * because a new name of another length moves those facts. The result is split into a block again
 * after both steps succeed, so a failure leaves the caller's block as it was.
 */
#include "Logic/LogicFileRecords.h"

#include "Analysis/UnicodeText.h"
#include "Logic/LogicBytes.h"

namespace tarnik
{

constexpr std::size_t longestName = 0xffff;

// Writes the low byte of a unit first. Characters from 0x10000 on become two units: U+1F600 leaves
// 0xF600, which gives 0xD83D and 0xDE00.
static std::string encodeUtf16 (std::u32string_view text)
{
    std::string bytes;
    const auto append = [&] (char32_t unit)
    {
        bytes += static_cast<char> (unit);
        bytes += static_cast<char> (unit >> 8);
    };

    for (const auto character : text)
    {
        if (character < 0x10000)
        {
            append (character);
            continue;
        }

        append (0xd800 + ((character - 0x10000) >> 10));
        append (0xdc00 + ((character - 0x10000) & 0x3ff));
    }

    return bytes;
}

/** Returns the place behind the name, or 0 when the name can't be replaced. */
static std::size_t setAudioFileName (std::string& bytes, std::string_view fileName)
{
    constexpr std::size_t lengthPlace = 44;
    constexpr std::size_t namePlace = 46;

    // The stored length counts 16-bit units, not bytes: 8 units take 16 bytes.
    const auto oldSize = std::size_t { 2 } * read16 (bytes, lengthPlace);
    const auto name = encodeUtf16 (decodeUtf8 (fileName));

    // A place behind a name is at least 46, so 0 can stand for failure.
    if (! holdsBytes (bytes, namePlace, oldSize) || name.size() / 2 > longestName)
        return 0;

    bytes.replace (namePlace, oldSize, name);
    write16 (bytes, lengthPlace, name.size() / 2);
    return namePlace + name.size();
}

static std::string_view containerCode (std::string_view container)
{
    // The codes are four letters in reverse order. Anything but WAV and AIFF gets the one for CAF,
    // so the container must have passed validateAudioRegion before.
    if (container == "WAV")
        return "EVAW";

    return container == "AIFF" ? "FFIA" : "ffac";
}

/** @param nameEnd the place behind the file's name, which could itself hold the mark that the facts are found by */
static bool setAudioFileFacts (std::string& bytes, std::size_t nameEnd, const LogicRegionRequest& request)
{
    constexpr std::size_t folderDistance = 318;
    constexpr std::size_t folderSize = 220;

    // The block to patch must describe a WAV file, whatever the new container is, as this mark is
    // what the other places are counted from.
    const auto mark = bytes.find ("EVAW", nameEnd);

    // The folder starts 318 bytes before the mark and must not reach into the name; the last
    // number ends 28 bytes behind the mark's start.
    if (mark == std::string::npos || mark < nameEnd + folderDistance || ! holdsBytes (bytes, mark, 28))
        return false;

    std::string folder = "Audio Files";
    // Fills the field with zeros, so nothing of a longer old folder name remains.
    folder.resize (folderSize);
    writeText (bytes, mark - folderDistance, folder);
    write32 (bytes, mark - 50, static_cast<std::uint64_t> (request.byteSize));
    writeText (bytes, mark, containerCode (request.container));
    write32 (bytes, mark + 12, static_cast<std::uint64_t> (request.length));
    write32 (bytes, mark + 20, static_cast<std::uint64_t> (request.sampleRate));
    write16 (bytes, mark + 24, static_cast<std::uint64_t> (request.channels));
    write16 (bytes, mark + 26, static_cast<std::uint64_t> (request.bits));
    return true;
}

bool patchAudioFileBlock (LogicBlock& block, const LogicRegionRequest& request, std::string& error)
{
    LogicBlockBytes patched { block.tag, joinBlockBytes (block) };
    const auto nameEnd = setAudioFileName (patched.bytes, request.fileName);

    if (nameEnd == 0 || ! setAudioFileFacts (patched.bytes, nameEnd, request))
    {
        error = "audio region file format is missing";
        return false;
    }

    block = splitBlockBytes (patched);
    return true;
}

/** The file's name without folders and without all that follows its first dot. */
static std::string_view regionName (std::string_view fileName)
{
    const auto name = fileName.substr (fileName.find_last_of ("/\\") + 1); // the end of the text counts as -1
    // "Kick.01.wav" gives "Kick", while ".wav" stays whole, since cutting at its dot would leave
    // no name.
    const auto dot = name.find ('.');
    return dot == 0 ? name : name.substr (0, dot);
}

bool writeRegionName (std::string& bytes, std::string_view fileName, std::size_t& identifierPlace)
{
    constexpr std::size_t namePlace = 110;
    constexpr std::size_t identifierDistance = 86; // from the end of the name
    constexpr std::size_t identifierSize = 16;

    const auto name = regionName (fileName);
    const auto oldSize = 2 + paddedNameLength (bytes, namePlace);

    if (name.size() > longestName || ! holdsBytes (bytes, namePlace, oldSize))
        return false;

    const auto field = nameField (name);
    bytes.replace (namePlace, oldSize, field);
    // The name "Snare" takes 2 + 5 + 1 = 8 bytes, which puts the identifier at 110 + 8 + 86 = 204.
    identifierPlace = namePlace + field.size() + identifierDistance;
    return holdsBytes (bytes, identifierPlace, identifierSize);
}

} // namespace tarnik
