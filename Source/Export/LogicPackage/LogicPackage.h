#pragma once

#include "Basics/CancelFlag.h"
#include "Plan/ProjectRecords.h"
#include "Plan/QvxExportPlan.h"

/** Writes a project for Logic Pro into an empty folder: the audio that it plays, its tracks, regions, tempo and markers.
    Ask `findLogicTemplateError` first. What is in the folder after a failure is of no use. */
ProjectWriteResult writeLogicProject (const QvxExportPlan& plan, const juce::File& package, const CancelFlag& cancel);
