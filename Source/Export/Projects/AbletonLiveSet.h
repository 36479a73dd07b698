#pragma once

#include "Plan/ProjectRecords.h"

/** Writes a plan as Ableton Live set. The audio files stay where they are. */
ProjectWriteResult writeAbletonLiveSet (const QvxExportPlan& plan, const juce::File& setFile);

/** The same from a request; its plan is built first. Warns of tails, which a set can't play. */
ProjectWriteResult writeAbletonLiveSetFile (const ExportPlanRequest& request, const juce::File& setFile);

/** The set as XML; empty when the plan isn't valid.
    @param setFile where it will lie, since it refers to samples from there
*/
juce::String abletonLiveSetXml (const QvxExportPlan& plan, const juce::File& setFile);
