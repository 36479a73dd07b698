#include "Intake/AudioReader.h"

#include "Audio/Intake/Mp3File.h"
#include "Support/TemporaryFolder.h"
#include "Support/WavFile.h"

#include <gtest/gtest.h>

static std::unique_ptr<juce::AudioFormatReader> open (const juce::File& file)
{
    juce::AudioFormatManager formats;
    formats.registerBasicFormats();
    return openAudioReader (formats, file);
}

/** A reader whose every sample tells its own place. */
static std::unique_ptr<juce::AudioFormatReader> makeCountingReader (const juce::File& file, int length)
{
    juce::AudioBuffer<float> counting (1, length);
    for (int i = 0; i < length; ++i)
        counting.setSample (0, i, static_cast<float> (i));

    writeWav (file, counting, 44100);
    return open (file);
}

static std::vector<float> read (juce::AudioFormatReader& reader, int start, int count)
{
    std::vector<float> samples (static_cast<std::size_t> (count), -1.0f);
    float* const channels[] { samples.data() };
    EXPECT_TRUE (reader.read (channels, 1, start, count));
    return samples;
}

TEST (AudioReader, ShowsOnlyTheMusicOfAnMp3File)
{
    TemporaryFolder folder;
    const auto tagged = writeBytes (folder.file ("a.mp3"), makeMp3TagFrame ({ 576, 1200, 100 }));

    const auto reader = makeCutMp3Reader (makeCountingReader (folder.file ("a.wav"), 100 * 1152), tagged);
    ASSERT_EQ (reader->lengthInSamples, 100 * 1152 - 1200 - 576);
    EXPECT_EQ (read (*reader, 70000, 2), (std::vector<float> { 71105, 71106 }));
    EXPECT_EQ (read (*reader, 0, 2), (std::vector<float> { 1105, 1106 }));

    const auto last = static_cast<int> (reader->lengthInSamples) - 1;
    EXPECT_EQ (read (*reader, last, 3), (std::vector<float> { static_cast<float> (last + 1105), 0, 0 }));
}

TEST (AudioReader, CanBeCancelledWhileItDecodesAnMp3File)
{
    TemporaryFolder folder;
    const auto tagged = writeBytes (folder.file ("a.mp3"), makeMp3TagFrame ({ 576, 0, 100 }));
    const auto cancel = std::make_shared<std::atomic<bool>> (false);
    const auto reader = makeCutMp3Reader (makeCountingReader (folder.file ("a.wav"), 100 * 1152), tagged, cancel);
    read (*reader, 0, 1);

    *cancel = true;
    juce::AudioBuffer<float> end (1, 1);
    EXPECT_FALSE (reader->read (&end, 0, 1, 100000, true, true));
}

TEST (AudioReader, KeepsAllThatIsThereWhenTheTagPromisesMore)
{
    TemporaryFolder folder;
    const auto tagged = writeBytes (folder.file ("a.mp3"), makeMp3TagFrame ({ 576, 0, 100 }));

    EXPECT_EQ (makeCutMp3Reader (makeCountingReader (folder.file ("a.wav"), 50000), tagged)->lengthInSamples,
               50000 - 1105);
    EXPECT_EQ (makeCutMp3Reader (makeCountingReader (folder.file ("a.wav"), 1105), tagged)->lengthInSamples, 1105);
}

TEST (AudioReader, ReadsAnMp3FileWhoseLengthIsGuessedFromItsSize)
{
    TemporaryFolder folder;
    auto bytes = makeMp3Frames (20);
    bytes.resize (bytes.size() + 1500); // words and pictures behind the music, for which the guess is too long

    const auto reader = open (writeBytes (folder.file ("Loop.MP3"), bytes));
    ASSERT_NE (reader, nullptr);
    ASSERT_GT (reader->lengthInSamples, 20 * 1152);
    const auto length = static_cast<int> (reader->lengthInSamples);
    EXPECT_EQ (read (*reader, 0, length), std::vector<float> (reader->lengthInSamples));
}

static juce::File writeRawWav (const juce::File& file, short format, short channels, short bits)
{
    constexpr int dataBytes = 96000, formatBytes = 16;

    file.create();
    juce::FileOutputStream stream (file);
    stream << "RIFF";
    stream.writeInt (20 + formatBytes + dataBytes);
    stream << "WAVEfmt ";
    stream.writeInt (formatBytes);
    stream.writeShort (format);
    stream.writeShort (channels);
    stream.writeInt (44100);
    stream.writeInt (44100 * channels * bits / 8);
    stream.writeShort (static_cast<short> (channels * bits / 8));
    stream.writeShort (bits);
    stream << "data";
    stream.writeInt (dataBytes);
    stream.writeRepeatedByte (0, dataBytes);
    return file;
}

TEST (AudioReader, RefusesWhatTheFrameworkCannotRead)
{
    constexpr short integers = 1, floats = 3;

    TemporaryFolder folder;
    EXPECT_NE (open (writeRawWav (folder.file ("a.wav"), integers, 2, 24)), nullptr);
    EXPECT_EQ (open (writeRawWav (folder.file ("b.wav"), floats, 2, 64)), nullptr);
    EXPECT_EQ (open (writeRawWav (folder.file ("c.wav"), integers, 2000, 24)), nullptr);
    EXPECT_EQ (open (folder.file ("missing.wav")), nullptr);
}
