#pragma once

#include <JuceHeader.h>

// Files that the user drags out of the window stay in two cache folders: renders of tracks and MIDI files of structures.

/** Where to render a file that isn't complete yet: a new name beside the target. Deletes what renders of the same target
    left there more than ten minutes ago. */
juce::File removeStalePartFiles (const juce::File& target);

/** Moves a complete file to its target. */
bool commitPartFile (const juce::File& partFile, const juce::File& target);

/** Deletes the renders of tracks. */
void sweepDragCache (const juce::File& folder);

/** Deletes the MIDI files of structures. */
void pruneMidiDragCache (const juce::File& folder);
