#include "LogicPackage/LogicWav.h"

#include "Intake/AudioReader.h"
#include "LogicPackage/RateKernels.h"

#include <numeric>

static constexpr int blockLength = 8192;

/** Fills a block with the samples from a place on, and with silence behind the end of the source. */
static bool readReaderBlock (juce::AudioFormatReader& reader, juce::AudioBuffer<float>& block, juce::int64 start)
{
    block.clear();
    const auto count = std::clamp<juce::int64> (reader.lengthInSamples - start, 0, block.getNumSamples());
    return reader.read (&block, 0, static_cast<int> (count), start, true, true);
}

static std::unique_ptr<juce::AudioFormatWriter>
    createFloatWavWriter (std::unique_ptr<juce::OutputStream>& stream, double sampleRate, int channels)
{
    return juce::WavAudioFormat().createWriterFor (
        stream,
        juce::AudioFormatWriterOptions().withSampleRate (sampleRate).withNumChannels (channels).withBitsPerSample (32));
}

static bool copyToWriter (juce::AudioFormatReader& reader, juce::AudioFormatWriter& writer, const CancelFlag& cancel)
{
    juce::AudioBuffer<float> block (static_cast<int> (reader.numChannels), blockLength);
    for (juce::int64 start = 0; start < reader.lengthInSamples; start += blockLength)
    {
        const auto count = static_cast<int> (std::min<juce::int64> (blockLength, reader.lengthInSamples - start));
        if (isRaised (cancel) || ! readReaderBlock (reader, block, start)
            || ! writer.writeFromAudioSampleBuffer (block, 0, count))
            return false;
    }
    return true;
}

namespace
{
/** The samples of a file that are needed next. The file is silent before its start and behind its end. */
class SourceWindow
{
public:
    explicit SourceWindow (juce::AudioFormatReader& fileReader)
        : reader (fileReader),
          block (static_cast<int> (fileReader.numChannels), blockLength),
          channels (fileReader.numChannels, std::vector<float> (RateKernels::reach))
    {
    }

    /** Moves on to a range that neither begins nor ends before the last one. */
    bool moveTo (juce::int64 newStart, juce::int64 end)
    {
        for (auto& samples : channels)
            samples.erase (samples.begin(), samples.begin() + (newStart - start));
        start = newStart;

        while (start + std::ssize (channels.front()) < end)
            if (! readBlock())
                return false;
        return true;
    }

    const float* samplesAt (int channel, juce::int64 place) const
    {
        return channels[static_cast<size_t> (channel)].data() + (place - start);
    }

private:
    bool readBlock()
    {
        if (! readReaderBlock (reader, block, start + std::ssize (channels.front())))
            return false;

        silenceBrokenSamples (block);
        for (int channel = 0; channel < block.getNumChannels(); ++channel)
        {
            const auto* const samples = block.getReadPointer (channel);
            auto& queue = channels[static_cast<size_t> (channel)];
            queue.insert (queue.end(), samples, samples + blockLength);
        }
        return true;
    }

    juce::AudioFormatReader& reader;
    juce::AudioBuffer<float> block;
    std::vector<std::vector<float>> channels;
    juce::int64 start = -RateKernels::reach;
};
} // namespace

static float weightedSum (const float* samples, const float* weights)
{
    std::array<float, 8> sums {}; // several at once suit the processor's vector instructions
    static_assert (2 * RateKernels::reach % sums.size() == 0);
    for (size_t i = 0; i < 2 * RateKernels::reach; i += sums.size())
        for (size_t k = 0; k < sums.size(); ++k)
            sums[k] += weights[i + k] * samples[i + k];
    return std::accumulate (sums.begin(), sums.end(), 0.0f);
}

static bool resampleToWriter (juce::AudioFormatReader& reader,
                              juce::AudioFormatWriter& writer,
                              int targetRate,
                              const CancelFlag& cancel)
{
    const auto ratio = reader.sampleRate / targetRate;
    const auto length = std::llround (static_cast<double> (reader.lengthInSamples) / ratio);
    const auto atOnce = std::clamp (static_cast<int> (blockLength / ratio), 1, blockLength);

    RateKernels kernels (reader.sampleRate, targetRate);
    SourceWindow source (reader);
    juce::AudioBuffer<float> output (static_cast<int> (reader.numChannels), atOnce);
    for (juce::int64 start = 0; start < length; start += atOnce)
    {
        const auto count = static_cast<int> (std::min<juce::int64> (atOnce, length - start));
        const auto end = kernels.kernelFor (start + count - 1).start + 2 * RateKernels::reach;
        if (isRaised (cancel) || ! source.moveTo (kernels.kernelFor (start).start, end))
            return false;

        for (int i = 0; i < count; ++i)
        {
            const auto kernel = kernels.kernelFor (start + i);
            for (int channel = 0; channel < output.getNumChannels(); ++channel)
                output.setSample (channel, i, weightedSum (source.samplesAt (channel, kernel.start), kernel.weights));
        }

        if (! writer.writeFromAudioSampleBuffer (output, 0, count))
            return false;
    }
    return true;
}

static bool
    writeConverted (juce::AudioFormatReader& reader, int sampleRate, const juce::File& target, const CancelFlag& cancel)
{
    auto file = std::make_unique<juce::FileOutputStream> (target, 32768);
    if (file->failedToOpen())
        return false;

    auto& fileStream = *file; // the writer takes it over
    std::unique_ptr<juce::OutputStream> stream = std::move (file);
    auto writer = createFloatWavWriter (stream, sampleRate, static_cast<int> (reader.numChannels));
    if (writer == nullptr)
        return false;

    const auto isSameRate = std::abs (reader.sampleRate - sampleRate) < 0.000001;
    if (! (isSameRate ? copyToWriter (reader, *writer, cancel)
                      : resampleToWriter (reader, *writer, sampleRate, cancel)))
        return false;

    const auto size = fileStream.getPosition();
    writer.reset(); // writes the last bytes, and doesn't tell whether the disk had room for them
    return target.getSize() == size;
}

bool convertToLogicWav (const juce::File& source, int sampleRate, const juce::File& target, const CancelFlag& cancel)
{
    const auto reader = openAudioReader (source, cancel);
    if (reader == nullptr || ! (reader->sampleRate > 0) || reader->numChannels == 0 || reader->lengthInSamples < 1
        || ! target.deleteFile())
        return false;

    const auto isWritten = writeConverted (*reader, sampleRate, target, cancel);
    if (! isWritten)
        target.deleteFile();
    return isWritten;
}
