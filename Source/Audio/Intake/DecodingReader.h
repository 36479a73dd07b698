#pragma once

#include "Intake/AudioFileBytes.h"

/** Reads an audio file through a decoder that gives the samples of all channels by turns. What a damaged file lacks stays
    silent; only a disk that fails makes reading fail. */
class DecodingReader : public juce::AudioFormatReader
{
public:
    struct Format
    {
        double sampleRate;
        int channels;
        juce::int64 length;
    };

    bool readSamples (int* const* destination,
                      int destinationChannels,
                      int destinationStart,
                      juce::int64 start,
                      int count) final;

protected:
    DecodingReader (std::unique_ptr<AudioFileBytes> bytes, const juce::String& formatName, const Format& format);

    /** Makes the decoder go on at another place. */
    virtual bool seek (juce::int64 place) = 0;

    /** Decodes the next samples. Returns how many each channel got; fewer than asked where the file is damaged. */
    virtual int decode (float* samples, int count) = 0;

private:
    const std::unique_ptr<AudioFileBytes> bytes;
    std::vector<float> block; ///< samples on their way from the decoder
    juce::int64 position = 0; ///< where the decoder goes on; -1 when it lost its way
};
