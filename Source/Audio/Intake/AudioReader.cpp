#include "Intake/AudioReader.h"

#include "Intake/Mp3Gapless.h"
#include "Intake/Mp3Reader.h"
#include "Intake/SoundFileReader.h"

namespace
{
class CutMp3Reader : public juce::AudioSubsectionReader
{
public:
    CutMp3Reader (std::unique_ptr<juce::AudioFormatReader> reader, Mp3WantedRange range)
        : AudioSubsectionReader (reader.release(), range.start, range.length, true)
    {
        // The music may reach a little beyond the end of the source; what is missing there stays silent.
        lengthInSamples = range.length;
    }
};
} // namespace

std::unique_ptr<juce::AudioFormatReader> makeCutMp3Reader (std::unique_ptr<juce::AudioFormatReader> reader,
                                                           const juce::File& file)
{
    if (reader == nullptr)
        return reader;

    auto range = mp3WantedLength (readMp3GaplessInfo (file));
    const auto available = reader->lengthInSamples - range.start;
    if (range.start < 1 || available < 1)
        return reader;

    if (range.length < 1 || range.length > available + mp3SamplesPerFrame)
        range.length = available;

    return std::make_unique<CutMp3Reader> (std::move (reader), range);
}

std::unique_ptr<juce::AudioFormatReader> openAudioReader (const juce::File& file, const CancelFlag& cancel)
{
    if (file.hasFileExtension ("mp3"))
        if (auto reader = makeCutMp3Reader (openMp3File (file), file))
            return reader;

    return openSoundFile (file, cancel);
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
