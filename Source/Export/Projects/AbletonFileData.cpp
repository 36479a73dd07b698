#include "Projects/AbletonFileData.h"

#include "Analysis/UnicodeText.h"
#include "Projects/AbletonPaths.h"

static void writeUtf16 (juce::OutputStream& stream, const juce::String& text, bool lowByteFirst)
{
    const auto utf16 = text.toUTF16();
    for (const auto* unit = utf16.getAddress(); *unit != 0; ++unit)
        lowByteFirst ? stream.writeShort (*unit) : stream.writeShortBigEndian (*unit);
}

/** A text in the character set of old Macs. */
static std::string macRoman (const juce::String& text)
{
    static const std::u32string letters = U"ÄÅÇÉÑÖÜáàâäãåçéèêëíìîïñóòôöõúùûü†°¢£§•¶ß®©™´¨≠ÆØ∞±≤≥¥µ∂∑∏π∫ªºΩæø"
                                          U"¿¡¬√ƒ≈∆«»…\u00a0ÀÃÕŒœ–—“”‘’÷◊ÿŸ⁄€‹›ﬁﬂ‡·‚„‰ÂÊÁËÈÍÎÏÌÓÔ\uf8ffÒÚÛÙıˆ˜¯˘˙˚¸˝˛ˇ";

    std::string bytes;
    for (const auto character : tarnik::decodeUtf8 (text.toStdString()))
    {
        const auto place = letters.find (character);
        if (character < 0x80)
            bytes += static_cast<char> (character);
        else
            bytes += place != std::u32string::npos ? static_cast<char> (0x80 + place) : '?';
    }
    return bytes;
}

/** A text with its length before it and zeros behind it. */
static void writeFixedText (juce::OutputStream& stream, const std::string& text, size_t size)
{
    const auto length = std::min (text.size(), size - 1);
    stream.writeByte (static_cast<char> (length));
    stream.write (text.data(), length);
    stream.writeRepeatedByte (0, size - 1 - length);
}

static juce::MemoryBlock bytesOf (const std::string& text) { return { text.data(), text.size() }; }

static juce::MemoryBlock countedUtf16 (const juce::String& text)
{
    juce::MemoryOutputStream units;
    writeUtf16 (units, text, false);

    juce::MemoryOutputStream counted;
    counted.writeShortBigEndian (static_cast<short> (units.getDataSize() / 2));
    counted << units.getMemoryBlock();
    return counted.getMemoryBlock();
}

static void writeTag (juce::OutputStream& stream, short tag, const juce::MemoryBlock& content)
{
    stream.writeShortBigEndian (tag);
    stream.writeShortBigEndian (static_cast<short> (content.getSize()));
    stream << content;
    if (content.getSize() % 2 != 0)
        stream.writeByte (0);
}

/** A path as macOS keeps it in an alias file, for the disk that the system starts from. */
static juce::MemoryBlock macAlias (const juce::String& path)
{
    const std::string volume = "Macintosh HD";
    const auto parts = foldersAndFileOf (path);
    const auto name = parts[parts.size() - 1];
    const auto ending = juce::File::createFileWithoutCheckingPath (path).getFileExtension();
    const auto shortName = name.length() <= 31 ? name : name.substring (0, 22 - ending.length()) + "#FFFFFFFF" + ending;

    juce::MemoryOutputStream alias;
    alias.writeShortBigEndian (2);
    alias.writeShortBigEndian (0);
    writeFixedText (alias, volume, 28);
    alias.writeIntBigEndian (0);
    alias << "BD";
    alias.writeShortBigEndian (1);
    alias.writeIntBigEndian (-1);
    writeFixedText (alias, macRoman (shortName), 64);
    alias.writeIntBigEndian (-1);
    alias.writeRepeatedByte (0, 12); // no date, type and creator
    alias.writeIntBigEndian (-1);
    alias.writeIntBigEndian (0xa20);
    alias << "cu";
    alias.writeRepeatedByte (0, 10);

    writeTag (alias, 0, bytesOf (macRoman (parts[parts.size() - 2])));
    writeTag (alias, 2, bytesOf ("/:" + macRoman (parts.joinIntoString (":"))));
    writeTag (alias, 14, countedUtf16 (name));
    writeTag (alias, 15, countedUtf16 (volume));
    writeTag (alias, 18, bytesOf (path.substring (1).toStdString()));
    writeTag (alias, 19, bytesOf ("/"));
    alias.writeIntBigEndian (static_cast<int> (0xffff0000));

    juce::MemoryOutputStream record;
    record.writeIntBigEndian (0);
    record.writeShortBigEndian (static_cast<short> (alias.getDataSize() + 6));
    record << alias.getMemoryBlock();
    return record.getMemoryBlock();
}

juce::String abletonFileData (const juce::String& path)
{
    juce::MemoryOutputStream windowsPath;
    writeUtf16 (windowsPath, path, true);
    windowsPath.writeShort (0);

    const auto data = path.startsWithChar ('/') ? macAlias (path) : windowsPath.getMemoryBlock();
    const auto digits = juce::String::toHexString (data.getData(), static_cast<int> (data.getSize()), 0).toUpperCase();

    juce::StringArray lines;
    for (int i = 0; i < digits.length(); i += 80)
        lines.add (digits.substring (i, i + 80));
    return lines.joinIntoString ("\r\n");
}

int abletonChecksum (const juce::File& sample)
{
    juce::MemoryBlock beginning;
    juce::FileInputStream stream (sample);
    if (stream.openedOk())
        stream.readIntoMemoryBlock (beginning, 16384);

    // CRC-16, high bit first
    unsigned checksum = 0;
    for (const auto byte : beginning)
    {
        checksum ^= static_cast<unsigned> (static_cast<unsigned char> (byte)) << 8;
        for (int bit = 0; bit < 8; ++bit)
            checksum = (checksum & 0x8000) != 0 ? checksum << 1 ^ 0x8005 : checksum << 1;
        checksum &= 0xffff;
    }
    return static_cast<int> (checksum);
}
