#pragma once

#include <JuceHeader.h>

// A song of 64 bars at 128 BPM, whose sections begin in the bars 1, 9, 17, 33, 41 and 57.

constexpr auto songOffset = 0.25; ///< seconds before bar one
constexpr auto mutedBassBar = 22; ///< where the bass pauses inside a section

/** Writes its stems into a folder and returns their paths: Kick.wav, Bass.wav, Pad.wav, and up to 17 more. */
juce::StringArray writeSong (const juce::File& folder, int stems = 3);
