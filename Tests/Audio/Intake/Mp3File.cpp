#include "Audio/Intake/Mp3File.h"

#include "Intake/Mp3Gapless.h"

#include <bitset>

static constexpr std::size_t frameLength = 417;

Mp3Bytes makeMp3Frames (int count)
{
    Mp3Bytes bytes (static_cast<std::size_t> (count) * frameLength);
    for (std::size_t start = 0; start < bytes.size(); start += frameLength)
    {
        bytes[start] = 0xff;
        bytes[start + 1] = 0xfb;
        bytes[start + 2] = 0x90;
    }
    return bytes;
}

Mp3Bytes makeMp3Noise (int count)
{
    const auto granule = std::bitset<12> (1200).to_string() // bits of sound
                         + std::bitset<9> (60).to_string() // pairs of large values
                         + std::bitset<8> (170).to_string() // loudness
                         + "00000" + "011010110101101" + "0111" + "111" + "000"; // how the values are written
    const auto bytesOfEarlierFrames = std::bitset<9> (100).to_string();
    const auto description = bytesOfEarlierFrames + "000000000" + granule + granule;

    auto bytes = makeMp3Frames (count);
    juce::Random random (1);
    for (std::size_t start = 0; start < bytes.size(); start += frameLength)
    {
        bytes[start + 3] = 0xc0; // mono
        for (std::size_t i = 4; i < frameLength; ++i)
            bytes[start + i] = static_cast<juce::uint8> (random.nextInt (256));
        for (std::size_t i = 0; i < description.size() / 8; ++i)
            bytes[start + 4 + i] = static_cast<juce::uint8> (std::bitset<8> (description, i * 8, 8).to_ulong());
    }
    return bytes;
}

Mp3Bytes makeMp3TagFrame (const Mp3Tag& tag)
{
    auto bytes = makeMp3Frames (1);
    auto* const content = bytes.data() + 36;
    std::ranges::copy (std::string_view ("Info"), content);
    content[7] = 1; // the number of frames follows
    content[10] = static_cast<juce::uint8> (tag.frames >> 8);
    content[11] = static_cast<juce::uint8> (tag.frames);
    content[141] = static_cast<juce::uint8> (tag.delay >> 4);
    content[142] = static_cast<juce::uint8> (tag.delay << 4 | tag.padding >> 8);
    content[143] = static_cast<juce::uint8> (tag.padding);

    const auto crc = lameTagCrc16 (std::span (bytes).first (190));
    content[154] = static_cast<juce::uint8> (crc >> 8);
    content[155] = static_cast<juce::uint8> (crc);
    return bytes;
}

juce::File writeBytes (const juce::File& file, const Mp3Bytes& bytes)
{
    file.create();
    file.replaceWithData (bytes.data(), bytes.size());
    return file;
}
