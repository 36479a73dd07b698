#pragma once

#include "Planner/ArrangementVersion.h"

#include <JuceHeader.h>

class Workspace;

/** Renders a version into the WAV file that "--render" names, and writes a REAPER project and an Ableton Live set beside it;
    with the environment variable TARNIK_PROJECT_PACKAGE also all projects of the export menu, with what had to be rendered for
    them. How that went stands in the log.
    @returns a sentence for each thing that is missing */
juce::StringArray runRenderStep (const Workspace& workspace, const tarnik::ArrangementVersion& version);
