#include "Intake/ResampledReader.h"

#include "Intake/AudioReader.h"
#include "Samples/RateKernels.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numeric>

static float weightedSum (const float* samples, const float* weights)
{
    std::array<float, 8> sums {}; // several at once suit the processor's vector instructions
    static_assert (2 * RateKernels::reach % sums.size() == 0);
    for (size_t i = 0; i < 2 * RateKernels::reach; i += sums.size())
        for (size_t k = 0; k < sums.size(); ++k)
            sums[k] += weights[i + k] * samples[i + k];
    return std::accumulate (sums.begin(), sums.end(), 0.0f);
}

namespace
{
class ResampledReader : public juce::AudioFormatReader
{
public:
    ResampledReader (std::unique_ptr<juce::AudioFormatReader> reader, double wantedRate)
        : AudioFormatReader (nullptr, reader->getFormatName()),
          source (std::move (reader)),
          kernels (source->sampleRate, static_cast<int> (std::lround (wantedRate)))
    {
        sampleRate = wantedRate;
        bitsPerSample = 32;
        usesFloatingPointData = true;
        numChannels = source->numChannels;
        lengthInSamples =
            std::llround (static_cast<double> (source->lengthInSamples) * wantedRate / source->sampleRate);
    }

    bool readSamples (int* const* destination,
                      int destinationChannels,
                      int destinationStart,
                      juce::int64 start,
                      int count) override
    {
        clearSamplesBeyondAvailableLength (destination,
                                           destinationChannels,
                                           destinationStart,
                                           start,
                                           count,
                                           lengthInSamples);
        if (count <= 0)
            return true;

        const auto sourceStart = kernels.kernelFor (start).start;
        const auto sourceEnd = kernels.kernelFor (start + count - 1).start + 2 * RateKernels::reach;
        if (! readSource (sourceStart, static_cast<int> (sourceEnd - sourceStart)))
            return false;

        for (int i = 0; i < count; ++i)
        {
            const auto kernel = kernels.kernelFor (start + i);
            for (int channel = 0; channel < destinationChannels; ++channel)
                if (auto* const samples = reinterpret_cast<float*> (destination[channel]))
                    samples[destinationStart + i] =
                        channel < block.getNumChannels() ? weightedSum (
                            block.getReadPointer (channel, static_cast<int> (kernel.start - sourceStart)),
                            kernel.weights)
                                                         : 0.0f;
        }
        return true;
    }

private:
    /** Fills the block from a place on. */
    bool readSource (juce::int64 start, int count)
    {
        // Blocks overlap a little, and most files take their time to find a place again.
        const auto known = blockStart + block.getNumSamples() - start;
        const auto kept = start >= blockStart ? static_cast<int> (std::clamp<juce::int64> (known, 0, count)) : 0;
        juce::AudioBuffer<float> next (static_cast<int> (numChannels), count);
        for (int channel = 0; kept > 0 && channel < next.getNumChannels(); ++channel)
            next.copyFrom (channel, 0, block, channel, static_cast<int> (start - blockStart), kept);

        juce::AudioBuffer<float> rest (next.getArrayOfWritePointers(), next.getNumChannels(), kept, count - kept);
        if (! source->read (rest.getArrayOfWritePointers(), rest.getNumChannels(), start + kept, count - kept))
            return false;

        silenceBrokenSamples (rest);
        holdEnds (next, start);
        block = std::move (next);
        blockStart = start;
        return true;
    }

    /** Beyond its ends the source stays at its outermost samples: silence there would be heard wherever a loop is repeated. */
    void holdEnds (juce::AudioBuffer<float>& audio, juce::int64 start) const
    {
        const auto last = audio.getNumSamples() - 1;
        const auto firstKnown = static_cast<int> (std::clamp<juce::int64> (-start, 0, last));
        const auto lastKnown =
            static_cast<int> (std::clamp<juce::int64> (source->lengthInSamples - 1 - start, 0, last));

        for (int channel = 0; channel < audio.getNumChannels(); ++channel)
        {
            auto* const samples = audio.getWritePointer (channel);
            std::fill (samples, samples + firstKnown, samples[firstKnown]);
            std::fill (samples + lastKnown, samples + last + 1, samples[lastKnown]);
        }
    }

    const std::unique_ptr<juce::AudioFormatReader> source;
    RateKernels kernels;
    juce::AudioBuffer<float> block; ///< what was read last
    juce::int64 blockStart = 0;
};
} // namespace

std::unique_ptr<juce::AudioFormatReader> readAtSampleRate (std::unique_ptr<juce::AudioFormatReader> reader,
                                                           double sampleRate)
{
    if (reader == nullptr || std::abs (reader->sampleRate - sampleRate) < 0.000001)
        return reader;

    return std::make_unique<ResampledReader> (std::move (reader), sampleRate);
}
