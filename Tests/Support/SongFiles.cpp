#include "Support/SongFiles.h"

#include "Support/WavFile.h"

namespace
{
/** How loud the stems of the song play in one of its sections. */
struct SongPart
{
    int bars;
    float kick, bass, pad;
};
} // namespace

static constexpr auto secondsPerBeat = 60.0 / 128;
static const std::vector<SongPart> songParts { { 8, 0.6f, 0, 0.1f }, { 8, 0, 0, 0.6f },        { 16, 0.9f, 0.9f, 0.8f },
                                               { 8, 0, 0, 0.7f },    { 16, 0.9f, 0.9f, 0.8f }, { 8, 0.2f, 0.1f, 0 } };

/** Writes a stem that plays a note on every beat, the first of each bar louder. A note dies away before the next. */
static juce::String writeStem (const juce::File& file, double frequency, float SongPart::*loudness, int mutedBar = 0)
{
    constexpr auto rate = 44100.0;
    constexpr auto noteLength = static_cast<int> (secondsPerBeat * rate);
    juce::AudioBuffer<float> audio (1, static_cast<int> ((songOffset + 64 * 4 * secondsPerBeat) * rate));
    audio.clear();
    auto beat = 0;

    for (const auto& part : songParts)
    {
        for (const auto end = beat + part.bars * 4; beat < end; ++beat)
        {
            const auto start = static_cast<int> ((songOffset + beat * secondsPerBeat) * rate);
            const auto level = beat / 4 + 1 == mutedBar ? 0 : part.*loudness * (beat % 4 == 0 ? 1.0f : 0.7f);

            for (int i = 0; i < noteLength; ++i)
            {
                const auto left = 1 - static_cast<float> (i) / noteLength;
                const auto phase = juce::MathConstants<double>::twoPi * frequency * i / rate;
                audio.setSample (0, start + i, level * left * left * static_cast<float> (std::sin (phase)));
            }
        }
    }

    return writeWav (file, audio, rate, 16);
}

juce::StringArray writeSong (const juce::File& folder)
{
    return { writeStem (folder.getChildFile ("Kick.wav"), 60, &SongPart::kick),
             writeStem (folder.getChildFile ("Bass.wav"), 90, &SongPart::bass, mutedBassBar),
             writeStem (folder.getChildFile ("Pad.wav"), 700, &SongPart::pad) };
}
