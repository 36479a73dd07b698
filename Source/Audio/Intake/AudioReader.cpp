#include "Intake/AudioReader.h"

#include "Basics/LargeMemory.h"
#include "Intake/Mp3Gapless.h"

namespace
{
/** Shows the music of an MP3 file. It decodes every sample once, in their order and no further than it is asked to, for
    jumping to and fro in an MP3 file is slow and inexact. */
class CutMp3Reader : public juce::AudioFormatReader
{
public:
    /** @param lengthIsGuessed the source has to tell its length from the file's size */
    CutMp3Reader (std::unique_ptr<juce::AudioFormatReader> source,
                  Mp3WantedRange range,
                  bool lengthIsGuessed,
                  CancelFlag cancel);

    bool readSamples (int* const* destination,
                      int destinationChannels,
                      int destinationStart,
                      juce::int64 start,
                      int count) override;

private:
    bool skipSilence();
    bool decodeWantedRange (int end);

    const std::unique_ptr<juce::AudioFormatReader> source;
    const juce::int64 silence; ///< samples of the source before the music
    const bool lengthIsGuessed;
    const CancelFlag cancel;
    juce::AudioBuffer<float> music;
    int decoded = 0; ///< samples of the music that are there by now
};
} // namespace

CutMp3Reader::CutMp3Reader (std::unique_ptr<juce::AudioFormatReader> reader,
                            Mp3WantedRange range,
                            bool guessed,
                            CancelFlag cancelFlag)
    : AudioFormatReader (nullptr, reader->getFormatName()),
      source (std::move (reader)),
      silence (range.start),
      lengthIsGuessed (guessed),
      cancel (std::move (cancelFlag))
{
    sampleRate = source->sampleRate;
    numChannels = source->numChannels;
    lengthInSamples = range.length;
    bitsPerSample = 32;
    usesFloatingPointData = true;
}

bool CutMp3Reader::readSamples (int* const* destination,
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
    if (count <= 0)
        return true;

    const auto first = static_cast<int> (start);
    if (! decodeWantedRange (first + count))
        return false;

    for (int channel = 0; channel < destinationChannels; ++channel)
    {
        if (destination[channel] == nullptr)
            continue;

        // The framework hands over integers, yet floats belong into them.
        auto* const samples = reinterpret_cast<float*> (destination[channel]) + destinationStart;
        if (channel < music.getNumChannels())
            juce::FloatVectorOperations::copy (samples, music.getReadPointer (channel, first), count);
        else
            juce::FloatVectorOperations::clear (samples, count);
    }
    return true;
}

bool CutMp3Reader::skipSilence()
{
    juce::AudioBuffer<float> skipped (static_cast<int> (numChannels), static_cast<int> (silence));
    return source->read (&skipped, 0, skipped.getNumSamples(), 0, true, true);
}

bool CutMp3Reader::decodeWantedRange (int end)
{
    constexpr int blockLength = 65536;

    if (decoded == 0)
    {
        music.setSize (static_cast<int> (numChannels), static_cast<int> (lengthInSamples), false, true);
        useLargePages (music.getWritePointer (0),
                       numChannels * static_cast<std::size_t> (lengthInSamples) * sizeof (float));
        if (! skipSilence())
            return false;
    }

    // The music may reach a little beyond the end of the source; what is missing there stays silent.
    const auto available = static_cast<int> (std::min (lengthInSamples, source->lengthInSamples - silence));
    while (decoded < std::min (end, available))
    {
        if (isRaised (cancel))
            return false;

        const auto count = std::min (blockLength, available - decoded);
        if (! source->read (&music, decoded, count, silence + decoded, true, true) && ! lengthIsGuessed)
            return false;

        decoded += count;
    }
    return true;
}

std::unique_ptr<juce::AudioFormatReader>
    makeCutMp3Reader (std::unique_ptr<juce::AudioFormatReader> reader, const juce::File& file, const CancelFlag& cancel)
{
    if (reader == nullptr)
        return reader;

    const auto info = readMp3GaplessInfo (file);
    auto range = mp3WantedLength (info);
    const auto available = reader->lengthInSamples - range.start;
    if (range.start < 1 || available < 1)
        return reader;

    if (range.length < 1 || range.length > available + mp3SamplesPerFrame)
        range.length = available;

    if (range.length > std::numeric_limits<int>::max())
        return reader;

    return std::make_unique<CutMp3Reader> (std::move (reader), range, info.frames == 0, cancel);
}

/** The framework opens some files that it can't read: those with odd sample sizes leave the caller's buffer as it was, and
    those with more channels than fit its own never come to an end. */
static bool canBeRead (const juce::AudioFormatReader& reader, bool isCompressed)
{
    constexpr unsigned mostChannels = 480 * 3;
    return reader.numChannels <= mostChannels
           && (isCompressed || (reader.bitsPerSample % 8 == 0 && reader.bitsPerSample <= 32));
}

/** Left to itself, the framework reads a file in small bites. */
static std::unique_ptr<juce::AudioFormatReader> createReader (juce::AudioFormat& format, const juce::File& file)
{
    constexpr int bytesAtOnce = 65536;

    auto stream = format.canHandleFile (file) ? file.createInputStream() : nullptr;
    if (stream == nullptr)
        return nullptr;

    auto buffered = std::make_unique<juce::BufferedInputStream> (stream.release(), bytesAtOnce, true);
    std::unique_ptr<juce::AudioFormatReader> reader (format.createReaderFor (buffered.release(), true));
    return reader != nullptr && canBeRead (*reader, format.isCompressed()) ? std::move (reader) : nullptr;
}

std::unique_ptr<juce::AudioFormatReader>
    openAudioReader (juce::AudioFormatManager& formats, const juce::File& file, const CancelFlag& cancel)
{
    std::unique_ptr<juce::AudioFormatReader> reader;
    for (int i = 0; i < formats.getNumKnownFormats() && reader == nullptr; ++i)
        reader = createReader (*formats.getKnownFormat (i), file);

    return file.hasFileExtension ("mp3") ? makeCutMp3Reader (std::move (reader), file, cancel) : std::move (reader);
}

void silenceBrokenSamples (juce::AudioBuffer<float>& audio)
{
    for (int channel = 0; channel < audio.getNumChannels(); ++channel)
    {
        auto* const samples = audio.getWritePointer (channel);
        for (int i = 0; i < audio.getNumSamples(); ++i)
            samples[i] = std::isfinite (samples[i]) ? samples[i] : 0.0f;
    }
}
