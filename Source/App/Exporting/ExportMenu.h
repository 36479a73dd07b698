#pragma once

#include "Playing/TransitionPlan.h"

/** Writes the shown version as audio, as a plan or as a project for another program. */
class ExportMenu
{
public:
    ExportMenu (Services& services,
                Song& song,
                Choices& choices,
                QvxMainView& view,
                VersionShelf& shelf,
                PreviewMix& mix,
                TransitionPlan& plan);
    ~ExportMenu();

    void showExportMenu();

private:
    Services& services;
    Song& song;
    Choices& choices;
    QvxMainView& view;
    VersionShelf& shelf;
    PreviewMix& mix;
    TransitionPlan& plan;
    LateAnswers later;
};
