#pragma once

#include "Plan/ProjectRecords.h"

/** Writes a plan as DAWproject archive, which many music programs read. The audio files stay where they are.
    @param title the project's name
*/
ProjectWriteResult
    writeDawprojectArchive (const QvxExportPlan& plan, const juce::String& title, const juce::File& target);

/** The same from a request; its plan is built first. */
ProjectWriteResult writeDawprojectFile (const ExportPlanRequest& request, const juce::File& target);

/** The arrangement as the archive holds it; empty when the plan isn't valid. */
juce::String dawprojectXml (const QvxExportPlan& plan);
juce::String dawprojectXmlText (const ExportPlanRequest& request);

/** What the archive tells about the project. */
juce::String dawprojectMetadataXml (const juce::String& title);
