#include "Intake/StereoReader.h"

#include "Intake/AudioReader.h"

namespace
{
class StereoReader : public juce::AudioFormatReader
{
public:
    explicit StereoReader (std::unique_ptr<juce::AudioFormatReader> reader)
        : AudioFormatReader (nullptr, reader->getFormatName()),
          source (std::move (reader))
    {
        sampleRate = source->sampleRate;
        bitsPerSample = 32;
        usesFloatingPointData = true;
        numChannels = 2;
        lengthInSamples = source->lengthInSamples;
    }

    bool readSamples (int* const* destination,
                      int destinationChannels,
                      int destinationStart,
                      juce::int64 start,
                      int count) override
    {
        constexpr auto halfOfThePower = 0.7071f;

        block.setSize (static_cast<int> (source->numChannels), count, false, false, true);
        if (! source->read (block.getArrayOfWritePointers(), block.getNumChannels(), start, count))
            return false;

        silenceBrokenSamples (block);

        for (int side = 0; side < destinationChannels; ++side)
            if (auto* const samples = reinterpret_cast<float*> (destination[side]))
            {
                for (int channel = 2; channel < block.getNumChannels(); ++channel)
                    block.addFrom (side, 0, block, channel, 0, count, halfOfThePower);

                juce::FloatVectorOperations::copy (samples + destinationStart, block.getReadPointer (side), count);
            }

        return true;
    }

private:
    const std::unique_ptr<juce::AudioFormatReader> source;
    juce::AudioBuffer<float> block; ///< what was read last
};
} // namespace

std::unique_ptr<juce::AudioFormatReader> openStereoReader (const juce::File& file, const CancelFlag& cancel)
{
    auto reader = openAudioReader (file, cancel);
    return reader != nullptr && reader->numChannels > 2 ? std::make_unique<StereoReader> (std::move (reader))
                                                        : std::move (reader);
}
