#include "Intake/WavLength.h"

static int nameOf (const char* chunk) { return static_cast<int> (juce::ByteOrder::littleEndianInt (chunk)); }

/** Where a WAV file keeps its sound's length, if that can't be right. */
static std::optional<juce::int64> placeOfWrongLength (juce::InputStream& file)
{
    const auto form = file.readInt();
    const auto isLongForm = form == nameOf ("RF64");
    auto fileLength = static_cast<juce::uint32> (file.readInt()) + juce::int64 (8);
    juce::int64 longLength = 0;
    if ((form != nameOf ("RIFF") && ! isLongForm) || file.readInt() != nameOf ("WAVE"))
        return {};

    while (! file.isExhausted())
    {
        const auto chunk = file.readInt();
        const juce::int64 size = static_cast<juce::uint32> (file.readInt());
        const auto start = file.getPosition();
        if (chunk == nameOf ("data"))
        {
            const auto length = isLongForm ? longLength : size;
            const auto isEmpty = length == 0 && fileLength == file.getTotalLength();
            const auto fits = length > 0 && length <= file.getTotalLength() - start;
            return isEmpty || fits ? std::nullopt : std::optional (start - 4);
        }
        if (chunk == nameOf ("ds64"))
        {
            fileLength = file.readInt64() + 8;
            longLength = file.readInt64();
        }
        file.setPosition (start + size + size % 2);
    }
    return {};
}

bool completeWavLength (AudioFileBytes& file)
{
    const auto place = placeOfWrongLength (file);
    if (place)
    {
        file.replace (0, "RIFF"); // a long form would keep another length elsewhere
        file.replace (*place, "\xff\xff\xff\xff");
    }
    file.setPosition (0);
    return place.has_value();
}
