#include "Transitions/QvxSwellRender.h"

#include "Support/TemporaryFolder.h"
#include "Support/WavFile.h"

#include <gtest/gtest.h>

#include <cmath>

static constexpr auto rate = 44100.0;
static constexpr auto secondsPerBar = 1.0;

static std::unique_ptr<juce::AudioFormatReader> openWav (const juce::File& file, const juce::AudioBuffer<float>& audio)
{
    writeWav (file, audio, rate);
    return std::unique_ptr<juce::AudioFormatReader> (
        juce::WavAudioFormat().createReaderFor (file.createInputStream().release(), true));
}

/** Two seconds of silence with a short tone at 1.5 seconds, which is only half as loud on the right. */
static juce::AudioBuffer<float> toneInSilence()
{
    juce::AudioBuffer<float> audio (2, 88200);
    audio.clear();

    for (int i = 0; i < 8000; ++i)
        for (int channel = 0; channel < 2; ++channel)
            audio.setSample (channel,
                             66150 + i,
                             std::sin (static_cast<float> (i) * 0.05f) / static_cast<float> (1 + channel));

    return audio;
}

TEST (QvxSwellRender, GrowsTowardsItsEnd)
{
    const auto source = toneInSilence();
    const auto swell = renderSwellClipAudio (source, rate, secondsPerBar, 0.25, { 0, 5, 2.25, 0.25, 5, 2 });
    ASSERT_TRUE (swell.ok);
    EXPECT_EQ (swell.audio.getNumChannels(), 2);
    ASSERT_EQ (swell.audio.getNumSamples(), 88200);

    // Only the first bar sounds.
    EXPECT_EQ (swell.audio.getMagnitude (44100, 44100), 0);
    EXPECT_GT (swell.audio.getRMSLevel (0, 33000, 11000), 2 * swell.audio.getRMSLevel (0, 0, 11000));
    EXPECT_GT (swell.audio.getRMSLevel (0, 0, 11000), 0);
    EXPECT_NEAR (swell.audio.getRMSLevel (1, 0, 44100), swell.audio.getRMSLevel (0, 0, 44100) / 2, 1e-4);
    EXPECT_EQ (swell.audio.getSample (0, 0), 0);
    EXPECT_EQ (swell.audio.getSample (0, 44099), 0);

    const TemporaryFolder folder;
    const auto reader = openWav (folder.file ("track.wav"), source);
    const auto fromFile = renderSwellClip (*reader, secondsPerBar, 0.25, { 0, 5, 2.25, 0.25, 5, 2 });
    ASSERT_TRUE (fromFile.ok);

    for (int i = 0; i < 88200; ++i)
        ASSERT_EQ (fromFile.audio.getSample (0, i), swell.audio.getSample (0, i));
}

TEST (QvxSwellRender, LeavesOutBrokenSamples)
{
    const TemporaryFolder folder;
    auto source = toneInSilence();
    source.setSample (0, 67000, std::nanf (""));

    const auto reader = openWav (folder.file ("track.wav"), source);
    const auto swell = renderSwellClip (*reader, secondsPerBar, 0.25, { 0, 5, 2.25, 0.25, 5, 1 });
    ASSERT_TRUE (swell.ok);
    EXPECT_GT (swell.audio.getRMSLevel (0, 0, 44100), 0);
    EXPECT_TRUE (std::isfinite (swell.audio.getRMSLevel (0, 0, 44100)));
}

TEST (QvxSwellRender, NeedsASoundThatFitsIntoItsClip)
{
    struct Case
    {
        double source, length, clipBars, secondsPerBar, offsetSeconds;
        int samples; ///< 0 when nothing can be rendered
    };
    const Case cases[] = {
        { 1, 0.25, 0.5, 1, 0, 22050 }, // shorter than a bar
        { 2.9, 0.25, 1, 1, 0, 44100 }, // the source ends within the piece
        { 1, 1.5, 1, 1, 0, 0 },
        { 3, 0.25, 1, 1, 0, 0 },
        { 0, 0.25, 1, 1, 0, 0 },
        { 1, 0, 1, 1, 0, 0 },
        { 1, 0.25, 1, 0, 0, 0 },
        { 1, 0.25, 1, 1, -1, 0 },
        { 1, 0.25, 1, std::nan (""), 0, 0 },
        { 1, 0.25, 1e9, 1, 0, 0 },
    };
    for (const auto& [source, length, clipBars, barLength, offset, samples] : cases)
    {
        const auto swell =
            renderSwellClipAudio (toneInSilence(), rate, barLength, offset, { 0, 5, source, length, 5, clipBars });
        EXPECT_EQ (swell.ok, samples > 0) << source << ' ' << length << ' ' << clipBars;
        EXPECT_EQ (swell.audio.getNumSamples(), samples);
    }

    const CancelFlag cancelled = std::make_shared<std::atomic<bool>> (true);
    const auto swell = renderSwellClipAudio (toneInSilence(), rate, 1, 0, { 0, 5, 1, 0.25, 5, 1 }, cancelled);
    EXPECT_TRUE (swell.cancelled);
    EXPECT_FALSE (swell.ok);
}

TEST (QvxSwellRender, EndsWhereTheDropBegins)
{
    QvxSwellRender::ClipAudio swell;
    swell.ok = true;
    swell.audio.setSize (1, 1000);
    juce::FloatVectorOperations::fill (swell.audio.getWritePointer (0), 1, 1000);
    swell.sampleRate = 44100;
    swell.targetBar = 3;

    juce::AudioBuffer<float> stereo (2, 5000);
    stereo.clear();
    EXPECT_TRUE (swell.addToBuffer ({ 2000, 100, 0, 44100 }, stereo)); // bar 3 starts at 4100
    for (int channel = 0; channel < 2; ++channel)
    {
        EXPECT_EQ (stereo.getSample (channel, 3099), 0);
        EXPECT_EQ (stereo.getSample (channel, 3100), 1);
        EXPECT_EQ (stereo.getSample (channel, 4099), 1);
        EXPECT_EQ (stereo.getSample (channel, 4100), 0);
    }

    std::vector<float> mono (2500);
    EXPECT_TRUE (swell.addToMonoMix ({ 1000, 50, 0, 22050 }, mono)); // half the rate, half the length
    EXPECT_EQ (mono[1549], 0);
    EXPECT_NEAR (mono[1550], 1, 1e-6);
    EXPECT_NEAR (mono[2049], 1, 1e-6);
    EXPECT_EQ (mono[2050], 0);

    std::vector<float> beginning (100);
    EXPECT_TRUE (swell.addToMonoMix ({ 25, 0, 0, 22050 }, beginning)); // its first 450 samples lie before the mix
    EXPECT_NEAR (beginning[49], 1, 1e-6);
    EXPECT_EQ (beginning[50], 0);
    EXPECT_FALSE (swell.addToMonoMix ({ 25, -50, 0, 22050 }, beginning));
    EXPECT_FALSE (swell.addToMonoMix ({ 1000, 0, 0, 22050 }, beginning));
    EXPECT_FALSE (swell.addToMonoMix ({ 25, 0, 0, 44100 }, beginning));
}
