#include "Support/SongFiles.h"

#include "Support/WavFile.h"

namespace
{
/** A stem: one note on every beat, at its own loudness in each section. */
struct SongStem
{
    const char* name;
    double frequency;
    std::array<float, 6> loudness;
};
} // namespace

static constexpr auto secondsPerBeat = 60.0 / 128;
static constexpr std::array sectionBars { 8, 8, 16, 8, 16, 8 };

static const std::array<SongStem, 20> songStems { {
    { "Kick", 60, { 0.6f, 0, 0.9f, 0, 0.9f, 0.2f } },
    { "Bass", 90, { 0, 0, 0.9f, 0, 0.9f, 0.1f } },
    { "Pad", 700, { 0.1f, 0.6f, 0.8f, 0.7f, 0.8f, 0 } },
    { "Hats", 6000, { 0.5f, 0.5f, 0.5f, 0.5f, 0.5f, 0.5f } },
    { "Vocal", 900, { 0, 0.4f, 0, 0.6f, 0.6f, 0 } },
    { "Synth", 1200, { 0, 0, 0.6f, 0.2f, 0.6f, 0 } },
    { "Shaker", 8000, { 0.5f, 0.5f, 0.5f, 0.5f, 0.5f, 0.5f } },
    { "Piano", 500, { 0.5f, 0.5f, 0.5f, 0.5f, 0.5f, 0.5f } },
    { "Clap", 2000, { 0, 0, 0.6f, 0, 0.6f, 0 } },
    { "Strings", 400, { 0, 0.2f, 0, 0.6f, 0.2f, 0.3f } },
    { "Arp", 1500, { 0, 0.3f, 0.4f, 0, 0.5f, 0 } },
    { "Percussion", 3000, { 0.5f, 0.5f, 0.5f, 0.5f, 0.5f, 0.5f } },
    { "Guitar", 330, { 0, 0.3f, 0.3f, 0.3f, 0, 0 } },
    { "Vocal Chops", 1100, { 0, 0, 0.4f, 0, 0.4f, 0 } },
    { "Sub", 45, { 0, 0, 0.7f, 0, 0.7f, 0 } },
    { "Ride", 7000, { 0, 0, 0, 0, 0.4f, 0.2f } },
    { "Organ", 600, { 0.5f, 0.5f, 0.5f, 0.5f, 0.5f, 0.5f } },
    { "Snare", 250, { 0, 0.2f, 0.5f, 0, 0.5f, 0 } },
    { "Choir", 800, { 0, 0, 0, 0.5f, 0.3f, 0.1f } },
    { "Tom", 120, { 0, 0, 0.3f, 0, 0.3f, 0 } },
} };

/** Writes a stem that plays a note on every beat, the first of each bar louder. A note dies away before the next. */
static juce::String writeStem (const juce::File& file, const SongStem& stem, int mutedBar)
{
    constexpr auto rate = 44100.0;
    constexpr auto noteLength = static_cast<int> (secondsPerBeat * rate);
    juce::AudioBuffer<float> audio (1, static_cast<int> ((songOffset + 64 * 4 * secondsPerBeat) * rate));
    audio.clear();
    auto beat = 0;

    for (std::size_t section = 0; section < sectionBars.size(); ++section)
    {
        for (const auto end = beat + sectionBars[section] * 4; beat < end; ++beat)
        {
            const auto start = static_cast<int> ((songOffset + beat * secondsPerBeat) * rate);
            const auto level = beat / 4 + 1 == mutedBar ? 0 : stem.loudness[section] * (beat % 4 == 0 ? 1.0f : 0.7f);

            for (int i = 0; i < noteLength; ++i)
            {
                const auto left = 1 - static_cast<float> (i) / noteLength;
                const auto phase = juce::MathConstants<double>::twoPi * stem.frequency * i / rate;
                audio.setSample (0, start + i, level * left * left * static_cast<float> (std::sin (phase)));
            }
        }
    }

    return writeWav (file, audio, rate, 16);
}

juce::StringArray writeSong (const juce::File& folder, int stems)
{
    juce::StringArray files;

    for (const auto& stem : juce::Span (songStems.data(), static_cast<std::size_t> (stems)))
        files.add (writeStem (folder.getChildFile (juce::String (stem.name) + ".wav"),
                              stem,
                              juce::String (stem.name) == "Bass" ? mutedBassBar : 0));

    return files;
}
