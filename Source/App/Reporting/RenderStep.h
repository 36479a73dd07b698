#pragma once

#include "Planner/ArrangementVersion.h"

class Workspace;

/** Renders a version into the WAV file that "--render" names, and writes a REAPER project and an Ableton Live set beside it.
    How that went only stands in the log. */
void runRenderStep (const Workspace& workspace, const tarnik::ArrangementVersion& version);
