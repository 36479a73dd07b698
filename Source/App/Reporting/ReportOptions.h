#pragma once

#include <JuceHeader.h>

class Workspace;

/** Tells of an option that can't be followed. The run goes on without it. */
void ignoreOption (const Workspace& workspace, const juce::String& problem);

/** Takes over what the command line wants of a report run before any song is loaded. What it can't read is ignored and told,
    except where the report would be about something else than what was asked for.
    @returns then a sentence that says why the run can't begin; else empty */
juce::String applyReportOptions (Workspace& workspace);

/** The word for how far breakdowns are thinned. */
juce::String breakdownThinningWord (int level);
