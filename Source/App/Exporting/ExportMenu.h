#pragma once

#include "Playing/TransitionPlan.h"

/** Writes the shown version as audio, as a plan or as a project for another program. */
class ExportMenu
{
public:
    ExportMenu (Services& services,
                Song& song,
                QvxMainView& view,
                VersionShelf& shelf,
                PreviewMix& mix,
                TransitionPlan& plan);
    ~ExportMenu();

    void showExportMenu();

private:
    void startExport (int id);
    void exportPlan (bool asTable);

    juce::String shownLabel() const;

    Services& services;
    Song& song;
    QvxMainView& view;
    VersionShelf& shelf;
    PreviewMix& mix;
    TransitionPlan& plan;
    LateAnswers later;
};
