#pragma once

#include <JuceHeader.h>

class Workspace;

/** Does with the open song what the command line wants, step by step as a user would, and tells in the report what came of
    each. Nothing is undone. At the end the card whose transitions were edited is shown. */
void walkThroughSong (Workspace& workspace, const juce::var& report);

/** What the report tells of the choices in any case. */
void reportChoices (const Workspace& workspace, const juce::var& report);
