#include "Loopcloud/LoopAudio.h"

#include "Intake/AudioReader.h"

juce::int64 loopLength (const juce::File& file)
{
    const auto reader = openAudioReader (file);
    return reader != nullptr ? reader->lengthInSamples : 0;
}

bool decodeLoopSource (const juce::File& file, QvxLcRender::LoopAudio& loop, juce::String& error)
{
    constexpr juce::int64 longestLoop = 1200 * 48000;

    const auto reader = openAudioReader (file);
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
    silenceBrokenSamples (loop.audio);
    return true;
}
