#include "Files/ZipRecords.h"

// Sizes and positions have 32 bits. Where one doesn't fit, this value stands for it, and the real one follows in 64 bits.
static constexpr juce::int64 tooLarge = 0xffffffff;
static constexpr size_t tooMany = 0xffff;

static constexpr short largeNumbersTag = 1; ///< the field that holds 64-bit numbers
static constexpr short paddingTag = static_cast<short> (0xd935); ///< a field without meaning in the same place

static constexpr short plainVersion = 20;
static constexpr short versionWithLargeNumbers = 45;

static int in32Bits (juce::int64 number) { return static_cast<int> (std::min (number, tooLarge)); }

juce::uint32 zipTime (const juce::Time& time)
{
    const auto date = (time.getYear() - 1980) << 9 | (time.getMonth() + 1) << 5 | time.getDayOfMonth();
    const auto clock = time.getHours() << 11 | time.getMinutes() << 5 | time.getSeconds() / 2;
    return static_cast<juce::uint32> (date) << 16 | static_cast<juce::uint32> (clock);
}

/** The part that a file's header and its line in the list have in common. */
static void writeFacts (juce::OutputStream& stream, const ZipEntry& entry, size_t extraSize)
{
    constexpr short namesAreUnicode = 1 << 11;
    constexpr short stored = 0;

    const auto isLarge = entry.size >= tooLarge || entry.position >= tooLarge;
    stream.writeShort (isLarge ? versionWithLargeNumbers : plainVersion);
    stream.writeShort (namesAreUnicode);
    stream.writeShort (stored);
    stream.writeInt (static_cast<int> (entry.time));
    stream.writeInt (static_cast<int> (entry.checksum));
    stream.writeInt (in32Bits (entry.size)); // compressed
    stream.writeInt (in32Bits (entry.size));
    stream.writeShort (static_cast<short> (entry.name.getNumBytesAsUTF8()));
    stream.writeShort (static_cast<short> (extraSize));
}

static void writeName (juce::OutputStream& stream, const ZipEntry& entry)
{
    stream.write (entry.name.toRawUTF8(), entry.name.getNumBytesAsUTF8());
}

juce::MemoryBlock zipFileHeader (const ZipEntry& entry)
{
    // The size isn't known when a header is written first, so each has room for a large one.
    const auto isLarge = entry.size >= tooLarge;

    juce::MemoryOutputStream header;
    header.writeInt (0x04034b50);
    writeFacts (header, entry, 20);
    writeName (header, entry);
    header.writeShort (isLarge ? largeNumbersTag : paddingTag);
    header.writeShort (16);
    header.writeInt64 (isLarge ? entry.size : 0);
    header.writeInt64 (isLarge ? entry.size : 0);
    return header.getMemoryBlock();
}

//==============================================================================
static void writeListedFile (juce::OutputStream& list, const ZipEntry& entry)
{
    juce::MemoryOutputStream largeNumbers;
    if (entry.size >= tooLarge)
    {
        largeNumbers.writeInt64 (entry.size);
        largeNumbers.writeInt64 (entry.size);
    }
    if (entry.position >= tooLarge)
        largeNumbers.writeInt64 (entry.position);

    const auto numbersSize = largeNumbers.getDataSize();

    constexpr short madeOnUnix = 3 << 8; // otherwise some programs take names for DOS text
    constexpr int everyoneMayRead = 0100644 << 16;

    list.writeInt (0x02014b50);
    list.writeShort (madeOnUnix | versionWithLargeNumbers);
    writeFacts (list, entry, numbersSize > 0 ? numbersSize + 4 : 0);
    list.writeShort (0); // length of a comment
    list.writeShort (0); // number of the disk
    list.writeShort (0); // kind of text
    list.writeInt (everyoneMayRead);
    list.writeInt (in32Bits (entry.position));
    writeName (list, entry);

    if (numbersSize > 0)
    {
        list.writeShort (largeNumbersTag);
        list.writeShort (static_cast<short> (numbersSize));
        list.write (largeNumbers.getData(), numbersSize);
    }
}

/** Tells the number, the size and the place of the files' list in 64 bits. */
static void writeLargeEnd (juce::OutputStream& end, juce::int64 count, juce::int64 size, juce::int64 position)
{
    end.writeInt (0x06064b50);
    end.writeInt64 (44); // length of the rest of this record
    end.writeShort (versionWithLargeNumbers);
    end.writeShort (versionWithLargeNumbers);
    end.writeInt64 (0); // numbers of disks
    end.writeInt64 (count);
    end.writeInt64 (count);
    end.writeInt64 (size);
    end.writeInt64 (position);

    end.writeInt (0x07064b50); // and where the record above begins
    end.writeInt (0);
    end.writeInt64 (position + size);
    end.writeInt (1);
}

juce::MemoryBlock zipDirectory (const std::vector<ZipEntry>& entries, juce::int64 position)
{
    juce::MemoryOutputStream list;
    for (const auto& entry : entries)
        writeListedFile (list, entry);

    const auto size = static_cast<juce::int64> (list.getDataSize());
    if (position >= tooLarge || entries.size() >= tooMany)
        writeLargeEnd (list, static_cast<juce::int64> (entries.size()), size, position);

    const auto count = static_cast<short> (std::min (entries.size(), tooMany));
    list.writeInt (0x06054b50);
    list.writeInt (0); // numbers of disks
    list.writeShort (count);
    list.writeShort (count);
    list.writeInt (in32Bits (size));
    list.writeInt (in32Bits (position));
    list.writeShort (0); // length of a comment
    return list.getMemoryBlock();
}
