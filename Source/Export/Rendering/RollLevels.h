#pragma once

#include "Transitions/ClipPlacement.h"

#include <JuceHeader.h>

/** The pieces of rolls that are cut from a track, as loud as they were planned. Their gains were planned by the sound of the
    preview, which lacks the treble; where a file has more of it, the gains are lower.
    @param track  number of the track in the version
    @param reader its file
*/
std::vector<tarnik::gestures::RollPiece> rollsForFile (const tarnik::gestures::Gestures& gestures,
                                                       std::uint64_t track,
                                                       juce::AudioFormatReader& reader,
                                                       const ClipTiming& timing);
