#pragma once

#include "Plan/ProjectRecords.h"

/** Writes a plan as REAPER project. The audio files stay where they are. */
ProjectWriteResult writeReaperProject (const QvxExportPlan& plan, const juce::File& target);

/** The same from a request; its plan is built first. */
ProjectWriteResult writeReaperProjectFile (const ExportPlanRequest& request, const juce::File& target);

/** The text of the project; empty when the plan isn't valid.
    @param warnings becomes the plan's warnings, and behind them what REAPER can't play
*/
juce::String reaperProjectTextFromPlan (const QvxExportPlan& plan, juce::StringArray* warnings = nullptr);
juce::String reaperProjectText (const ExportPlanRequest& request, juce::StringArray* warnings = nullptr);

/** Puts a text into quotation marks that it doesn't contain. With all three kinds in it, some are replaced. */
juce::String quoteReaperString (const juce::String& text);
