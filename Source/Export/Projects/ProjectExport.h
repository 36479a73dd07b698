#pragma once

#include "Plan/ProjectRecords.h"
#include "Rendering/ExportProgress.h"

/** The programs that a project can be written for. */
enum class ProjectFormat
{
    dawproject, ///< an archive that many programs read
    reaper,
    abletonLive,
    logic ///< a folder with all audio in it
};

/** Writes a version as project for another program: renders what that program can't play itself, then writes the project.
    What stood there before stays until all of it is complete, and when anything fails or is cancelled.
    @param progress hears of the tracks that are rendered; with the last step the project itself begins
*/
ProjectExportResult exportProject (ProjectFormat format,
                                   const ProjectExportRequest& request,
                                   const juce::File& target,
                                   const CancelFlag& cancelled = {},
                                   const ExportProgress& progress = {});
