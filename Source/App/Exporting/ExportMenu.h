#pragma once

#include "Exporting/ExportWindow.h"
#include "Exporting/ExportedVersion.h"
#include "Projects/ProjectExport.h"

/** Writes the shown version as audio, as a plan or as a project for another program. The user chooses what and where to;
    everything else is done by functions that need no window. */
class ExportMenu
{
public:
    ExportMenu (Services& services, Song& song, QvxMainView& view, VersionShelf& shelf, TransitionPlan& transitions);

    void showExportMenu();

    bool isExporting() const { return ! running.empty(); }

    /** Calls back when the last running export has ended; at once when none runs. Nobody is told of its outcome then. */
    void finish (std::function<void()> then);

private:
    void startExport (int id);
    void startAudioExport (bool trackZip);
    void startPlanExport (bool asTable);
    void startProjectExport (ProjectFormat format);

    /** Asks where to, and answers with a file that may be written; with none when the user chose none.
        @param ending that the file gets unless it has it; empty when any will do
    */
    void chooseTarget (const juce::String& title,
                       const juce::File& start,
                       const juce::String& ending,
                       std::function<void (const juce::File& target)> onAnswered);
    void confirmTarget (const juce::File& chosen, const juce::File& target, std::function<void()> onConfirmed);

    void run (ExportTask task);
    void tellOutcome (const ExportOutcome& outcome);

    Services& services;
    Song& song;
    QvxMainView& view;
    VersionShelf& shelf;
    TransitionPlan& transitions;

    std::vector<std::unique_ptr<ExportWindow>> running;
    std::function<void()> onFinished; ///< whoever waits for the end; usually nobody
    LateAnswers later;
};
