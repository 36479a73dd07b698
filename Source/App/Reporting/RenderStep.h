#pragma once

#include "Planner/ArrangementVersion.h"

class Workspace;

/** Renders a version into the WAV file that "--render" names, and writes a REAPER project and an Ableton Live set beside it;
    with the environment variable TARNIK_PROJECT_PACKAGE also all projects of the export menu, with what had to be rendered for
    them. How that went stands in the log.
    @returns a sentence when there is no WAV file although one is wanted; else empty */
juce::String runRenderStep (const Workspace& workspace, const tarnik::ArrangementVersion& version);
