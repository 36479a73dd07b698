#pragma once

#include <JuceHeader.h>

class Workspace;

// Sections whose boundaries are moved by hand.

/** Moves a boundary as the option "--drag-boundary" wants it, in the form BOUNDARY:BARS@CARD, such as "3:+8@4"; the card may be
    missing. An outdated move comes before it, which must change nothing. Returns what came of both; void without the option. */
juce::var applyDragBoundaryOption (Workspace& workspace);

/** Goes through all that must keep or forget moved boundaries, and returns what happened to them. */
juce::var runHandPlanGuardScenario (Workspace& workspace, int boundary, int bars);
