#include "Loopcloud/LoopAudio.h"

#include "Intake/AudioReader.h"

#include <algorithm>
#include <cmath>

static std::unique_ptr<juce::AudioFormatReader> openLoop (const juce::File& file)
{
    juce::AudioFormatManager formats;
    formats.registerBasicFormats();
    return openAudioReader (formats, file);
}

/** Stretching would spread a single one of them over the whole track. */
static void removeNonNumbers (juce::AudioBuffer<float>& audio)
{
    for (int channel = 0; channel < audio.getNumChannels(); ++channel)
    {
        auto* samples = audio.getWritePointer (channel);
        std::replace_if (
            samples,
            samples + audio.getNumSamples(),
            [] (auto sample) { return ! std::isfinite (sample); },
            0.0f);
    }
}

juce::int64 loopLength (const juce::File& file)
{
    const auto reader = openLoop (file);
    return reader != nullptr ? reader->lengthInSamples : 0;
}

bool decodeLoopSource (const juce::File& file, QvxLcRender::LoopAudio& loop, juce::String& error)
{
    constexpr juce::int64 longestLoop = 1200 * 48000;

    const auto reader = openLoop (file);
    if (reader == nullptr)
    {
        error = "no audio reader";
        return false;
    }

    if (reader->lengthInSamples <= 0 || reader->lengthInSamples > longestLoop)
    {
        error = "unsupported or empty audio length";
        return false;
    }

    const auto length = static_cast<int> (reader->lengthInSamples);
    loop.audio.setSize (2, length);
    loop.sampleRate = reader->sampleRate;
    if (! reader->read (&loop.audio, 0, length, 0, true, true))
    {
        error = "audio decoder failed while reading";
        return false;
    }
    removeNonNumbers (loop.audio);
    return true;
}
