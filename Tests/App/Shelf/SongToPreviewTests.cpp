#include "Intake/CachedLoad.h"
#include "Preview/MixBuild.h"
#include "Shelf/ShelfBuilder.h"
#include "Support/TemporaryFolder.h"
#include "Support/WavFile.h"

#include <gtest/gtest.h>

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
static constexpr auto songOffset = 0.25;
static constexpr auto mutedBassBar = 22;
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

/** Follows a song from its files to what the producer hears of a version. */
TEST (SongToPreview, EveryStationHearsTheSameSong)
{
    const TemporaryFolder folder;
    QvxCachedLoad::Request load;
    load.files = { writeStem (folder.file ("Kick.wav"), 60, &SongPart::kick),
                   writeStem (folder.file ("Bass.wav"), 90, &SongPart::bass, mutedBassBar),
                   writeStem (folder.file ("Pad.wav"), 700, &SongPart::pad) };

    // Load job
    const auto material = QvxCachedLoad::run (load);
    const auto& tracks = material.audio.tracks;
    EXPECT_EQ (material.audio.error, "");
    ASSERT_EQ (tracks.size(), 3u);
    EXPECT_EQ (tracks[1].role, "bass");

    // Analysis
    const auto& analysis = material.analysis;
    const auto& measurements = analysis.measurements;
    EXPECT_EQ (analysis.bpm, 128);
    EXPECT_NEAR (analysis.offsetSeconds, songOffset, 0.02);
    EXPECT_EQ (measurements.tracks[1].barActivity[mutedBassBar - 1], 0);
    EXPECT_NE (measurements.tracks[1].barActivity[mutedBassBar], 0);

    std::vector<int> sectionStarts;
    for (const auto& section : analysis.sections.summaries)
        sectionStarts.push_back (section.startBar);
    EXPECT_EQ (sectionStarts, std::vector<int> ({ 1, 9, 17, 33, 41, 57 }));

    // Findings
    const auto& findings = analysis.structure.findings;
    const auto pause = std::ranges::find (findings, "Long kick pause measured", &tarnik::Finding::title);
    ASSERT_NE (pause, findings.end());
    EXPECT_EQ (pause->bar, 33);

    // Planner: it fills the muted bar with a passage in which the bass sounds.
    const auto version = buildVersionFromMaterial (tracks, analysis, {}, {});
    ASSERT_TRUE (version.built);
    EXPECT_GT (version.lanes[1].gainAt (mutedBassBar), 0);
    EXPECT_NE (version.lanes[1].sourceBarAt (mutedBassBar), mutedBassBar);

    // Preview mix: each track sounds as in the bars of its file that the version plays.
    const auto preview = buildMix (makeProposalMixRequest (makeMaterialMixRequest (tracks, {}, {}, {}),
                                                           version,
                                                           measurements.secondsPerBar,
                                                           measurements.offsetSeconds));
    ASSERT_TRUE (preview);
    const auto samplesPerBar = std::lround (measurements.secondsPerBar * tarnik::analysisSampleRate);
    const auto offset = std::lround (measurements.offsetSeconds * tarnik::analysisSampleRate);

    for (std::size_t track = 0; track < tracks.size(); ++track)
    {
        for (int bar = 1; bar <= version.bars; ++bar)
        {
            const auto& lane = version.lanes[track];
            const auto block = (offset + (bar - 1) * samplesPerBar + samplesPerBar / 2) / 512;
            const auto start = block * 512 + (lane.sourceBarAt (bar) - bar) * samplesPerBar;
            const auto range = juce::FloatVectorOperations::findMinAndMax (&tracks[track].samples[start], 512);

            if (lane.gainAt (bar) > 0)
            {
                EXPECT_NEAR (preview->mix->trackLevels[track][block],
                             lane.gainAt (bar) * std::max (-range.getStart(), range.getEnd()),
                             1e-6)
                    << tracks[track].name << " in bar " << bar;
            }
        }
    }
}
