#pragma once

#include "Intake/AudioFileBytes.h"

/** A program that ends early, or that writes through a pipe, never gets to write the sound's length into the header of a
    WAV file. Such a file then reads as if its sound went on to the end. Returns whether the length was wrong. */
bool completeWavLength (AudioFileBytes& file);
