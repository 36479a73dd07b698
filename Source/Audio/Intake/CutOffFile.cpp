#include "Intake/CutOffFile.h"

#include "Intake/WavLength.h"

bool isCutOff (const juce::File& file, juce::int64 samples)
{
    constexpr juce::int64 tolerated = 65536; // bytes, or samples of a FLAC file
    constexpr juce::int64 unknown = 0x7f000000; // Programs that can't know the length write this, or more.

    AudioFileBytes bytes (file);
    const auto isUnfinishedWav = completeWavLength (bytes);
    std::array<char, 4> start {};
    bytes.read (start.data(), start.size());
    const std::string_view format (start.data(), start.size());

    auto held = bytes.getTotalLength();
    juce::int64 announced = 0;
    if (isUnfinishedWav)
        announced = static_cast<juce::uint32> (bytes.readInt());
    else if (format == "FORM") // AIFF
        announced = static_cast<juce::uint32> (bytes.readIntBigEndian());
    else if (format == "fLaC")
    {
        bytes.setPosition (18);
        announced = bytes.readInt64BigEndian() & 0xfffffffff;
        held = samples;
    }
    return announced < unknown && announced - held > tolerated;
}
