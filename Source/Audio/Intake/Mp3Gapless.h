#pragma once

#include <JuceHeader.h>
#include <span>

/** What the start of an MP3 file tells about the silence that its encoder put around the music. */
struct Mp3GaplessInfo
{
    bool valid = false; ///< a frame of MPEG-1 Layer III was found
    double sampleRate = 0;
    bool hasXing = false; ///< the first frame carries a "Xing" or "Info" tag instead of music
    bool hasLame = false; ///< the tag tells delay and padding
    int encoderDelay = 0; ///< samples before the music
    int endPadding = 0; ///< samples behind it
    juce::int64 frames = 0; ///< 0 when the tag doesn't tell
};

/** The part of a decoded MP3 file that holds the music, in samples. */
struct Mp3WantedRange
{
    juce::int64 start = 0;
    juce::int64 length = -1; ///< -1 when it isn't known
};

constexpr int mp3SamplesPerFrame = 1152;

/** Length of the frame that begins with this header; 0 when there is no telling. */
int mp3FrameLength (std::span<const juce::uint8, 4> header);

/** The checksum of the tag that the LAME encoder writes. */
juce::uint16 lameTagCrc16 (std::span<const juce::uint8> bytes);

Mp3GaplessInfo parseMp3GaplessInfo (std::span<const juce::uint8> fileStart);
Mp3GaplessInfo readMp3GaplessInfo (const juce::File& file);

Mp3WantedRange mp3WantedLength (const Mp3GaplessInfo& info);
