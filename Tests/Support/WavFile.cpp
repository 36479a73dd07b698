#include "Support/WavFile.h"

juce::String writeWav (const juce::File& file, const juce::AudioBuffer<float>& audio, double sampleRate, int bits)
{
    file.deleteFile();
    file.create();
    std::unique_ptr<juce::OutputStream> stream = file.createOutputStream();
    const auto writer = juce::WavAudioFormat().createWriterFor (stream,
                                                                juce::AudioFormatWriterOptions()
                                                                    .withSampleRate (sampleRate)
                                                                    .withNumChannels (audio.getNumChannels())
                                                                    .withBitsPerSample (bits));
    writer->writeFromAudioSampleBuffer (audio, 0, audio.getNumSamples());
    return file.getFullPathName();
}

juce::AudioBuffer<float> makeTone (double frequency, float level, double sampleRate, double seconds)
{
    juce::AudioBuffer<float> tone (2, juce::roundToInt (sampleRate * seconds));
    for (int i = 0; i < tone.getNumSamples(); ++i)
        for (int channel = 0; channel < 2; ++channel)
            tone.setSample (
                channel,
                i,
                level
                    * static_cast<float> (std::sin (juce::MathConstants<double>::twoPi * frequency * i / sampleRate)));
    return tone;
}
