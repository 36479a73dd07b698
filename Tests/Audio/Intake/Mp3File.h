#pragma once

#include <JuceHeader.h>

/** What the encoder notes in the first frame of an MP3 file. */
struct Mp3Tag
{
    int delay = 0;
    int padding = 0;
    int frames = 0;
};

using Mp3Bytes = std::vector<juce::uint8>;

/** Silent stereo frames of 128 kbit/s at 44100 Hz. */
Mp3Bytes makeMp3Frames (int count);

/** Mono frames of noise, each of which needs bytes of the one before it. */
Mp3Bytes makeMp3Noise (int count);

/** A frame that holds the tag in place of music. */
Mp3Bytes makeMp3TagFrame (const Mp3Tag& tag);

juce::File writeBytes (const juce::File& file, const Mp3Bytes& bytes);
