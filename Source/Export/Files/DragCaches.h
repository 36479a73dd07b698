#pragma once

#include <JuceHeader.h>

// Files that the user drags out of the window stay in two cache folders: renders of tracks and MIDI files of structures.

/** Where to render a file that isn't complete yet: a new name beside the target. Deletes what renders of the same target
    left there more than ten minutes ago. */
juce::File removeStalePartFiles (const juce::File& target);

/** Moves a complete file to its target. */
bool commitPartFile (const juce::File& partFile, const juce::File& target);

/** Deletes renders of tracks that are too old, and then the oldest folders until the others fit into the budget.
    @param maximumAge 0 for all
    @param budget     in bytes
    @param keep       a folder that stays in any case; may be empty
    @return how many files and folders were deleted
*/
int sweepDragCache (const juce::File& folder,
                    juce::RelativeTime maximumAge,
                    juce::int64 budget,
                    const juce::File& keep);

/** Deletes the MIDI files that are older than a number of hours. */
void pruneMidiDragCache (const juce::File& folder, double hours);
