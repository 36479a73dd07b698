#pragma once

#include <JuceHeader.h>

class Workspace;

// What the command line wants a report run to do with a loaded song, as a user would do it.

bool applyNoMoveOption (Workspace& workspace); ///< returns whether it was wanted
bool applyRebuildOption (Workspace& workspace);

/** Switches transitions on and off, and returns how many words of the option it could follow. */
int applyGesturesOption (Workspace& workspace);

/** Edits a transition of one track by hand. Returns false when it isn't wanted, or when no row shows that track. */
bool applyGestureOverrideOption (Workspace& workspace);

// What can be seen of that in the rows of the tracks, from the top.

juce::String reportRowBadges (Workspace& workspace); ///< the transitions that each row names
juce::String reportRowEffectKeys (Workspace& workspace); ///< which of them are on
juce::String reportRowsEffectsOff (Workspace& workspace); ///< rows that have some, but none that is on

/** The tracks that filter sweeps act on, and how. */
juce::String reportGestureSwitches (const Workspace& workspace);
