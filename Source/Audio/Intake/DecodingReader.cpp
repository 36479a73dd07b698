#include "Intake/DecodingReader.h"

static constexpr int blockLength = 4096;

DecodingReader::DecodingReader (std::unique_ptr<AudioFileBytes> file, const juce::String& name, const Format& format)
    : AudioFormatReader (nullptr, name),
      bytes (std::move (file)),
      block (static_cast<std::size_t> (format.channels * blockLength))
{
    sampleRate = format.sampleRate;
    numChannels = static_cast<unsigned> (format.channels);
    lengthInSamples = format.length;
    bitsPerSample = 32;
    usesFloatingPointData = true;
}

bool DecodingReader::readSamples (int* const* destination,
                                  int destinationChannels,
                                  int destinationStart,
                                  juce::int64 start,
                                  int count)
{
    clearSamplesBeyondAvailableLength (destination,
                                       destinationChannels,
                                       destinationStart,
                                       start,
                                       count,
                                       lengthInSamples);
    const auto channels = static_cast<int> (numChannels);
    for (; count > 0; count -= blockLength, destinationStart += blockLength, start += blockLength)
    {
        const auto wanted = std::min (count, blockLength);
        const auto decoded = start == position || seek (start) ? decode (block.data(), wanted) : 0;
        position = decoded == wanted ? start + wanted : -1;
        if (bytes->hasFailed())
            return false;

        std::fill (block.begin() + decoded * channels, block.begin() + wanted * channels, 0.0f);
        for (int channel = 0; channel < destinationChannels; ++channel)
        {
            if (destination[channel] == nullptr)
                continue;

            // The framework hands over integers, yet floats belong into them.
            auto* const samples = reinterpret_cast<float*> (destination[channel]) + destinationStart;
            for (int i = 0; i < wanted; ++i)
                samples[i] = channel < channels ? block[static_cast<std::size_t> (i * channels + channel)] : 0.0f;
        }
    }
    return true;
}
