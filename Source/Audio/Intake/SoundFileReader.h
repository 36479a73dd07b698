#pragma once

#include "Basics/CancelFlag.h"

#include <JuceHeader.h>

/** Opens a WAV, AIFF or FLAC file, whatever its name says. The reader is as long as the sound that is there, also when the
    header tells another length. Returns nothing when the file can't be read.
    @param cancel ends the counting of a FLAC file whose header is wrong
*/
std::unique_ptr<juce::AudioFormatReader> openSoundFile (const juce::File& file, const CancelFlag& cancel = {});
