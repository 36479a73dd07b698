#pragma once

#include <JuceHeader.h>

namespace QvxLcRender
{
/** A decoded loop. It always has two channels, which are the same if its file has only one. */
struct LoopAudio
{
    juce::AudioBuffer<float> audio;
    double sampleRate = 0;
};
} // namespace QvxLcRender

/** Length of a loop in samples; 0 when the file can't be read. */
juce::int64 loopLength (const juce::File& file);

/** Decodes a whole loop file. Returns false and tells why when that fails. */
bool decodeLoopSource (const juce::File& file, QvxLcRender::LoopAudio& loop, juce::String& error);
