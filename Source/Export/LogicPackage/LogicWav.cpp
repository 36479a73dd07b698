#include "LogicPackage/LogicWav.h"

#include "Intake/AudioReader.h"
#include "Intake/ResampledReader.h"

static std::unique_ptr<juce::AudioFormatWriter>
    createFloatWavWriter (std::unique_ptr<juce::OutputStream>& stream, double sampleRate, int channels)
{
    return juce::WavAudioFormat().createWriterFor (
        stream,
        juce::AudioFormatWriterOptions().withSampleRate (sampleRate).withNumChannels (channels).withBitsPerSample (32));
}

static bool copyToWriter (juce::AudioFormatReader& reader, juce::AudioFormatWriter& writer, const CancelFlag& cancel)
{
    constexpr int blockLength = 8192;

    juce::AudioBuffer<float> block (static_cast<int> (reader.numChannels), blockLength);
    for (juce::int64 start = 0; start < reader.lengthInSamples; start += blockLength)
    {
        const auto count = static_cast<int> (std::min<juce::int64> (blockLength, reader.lengthInSamples - start));
        if (isRaised (cancel) || ! reader.read (&block, 0, count, start, true, true)
            || ! writer.writeFromAudioSampleBuffer (block, 0, count))
            return false;
    }
    return true;
}

static bool writeConverted (juce::AudioFormatReader& reader, const juce::File& target, const CancelFlag& cancel)
{
    auto file = std::make_unique<juce::FileOutputStream> (target, 32768);
    if (file->failedToOpen())
        return false;

    auto& fileStream = *file; // the writer takes it over
    std::unique_ptr<juce::OutputStream> stream = std::move (file);
    auto writer = createFloatWavWriter (stream, reader.sampleRate, static_cast<int> (reader.numChannels));
    if (writer == nullptr || ! copyToWriter (reader, *writer, cancel))
        return false;

    const auto size = fileStream.getPosition();
    writer.reset(); // writes the last bytes, and doesn't tell whether the disk had room for them
    return target.getSize() == size;
}

bool convertToLogicWav (const juce::File& source, int sampleRate, const juce::File& target, const CancelFlag& cancel)
{
    auto reader = openAudioReader (source, cancel);
    if (reader == nullptr || ! (reader->sampleRate > 0) || reader->numChannels == 0 || reader->lengthInSamples < 1
        || ! target.deleteFile())
        return false;

    reader = readAtSampleRate (std::move (reader), sampleRate);
    const auto isWritten = writeConverted (*reader, target, cancel);
    if (! isWritten)
        target.deleteFile();
    return isWritten;
}
