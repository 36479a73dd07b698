#pragma once

#include "Loading/LoopcloudImport.h"
#include "Playing/AudioOutput.h"

/** The settings panel: what it shows, and what a change does. */
class SettingsPage
{
public:
    SettingsPage (Services& services, QvxMainView& view, AudioOutput& output, LoopcloudImport& loopcloud);

    std::function<void()> onLanguageChanged;
    std::function<void()> onTourWanted;

    void fillSettingsPage();

private:
    Services& services;
    QvxMainView& view;
    AudioOutput& output;
    LoopcloudImport& loopcloud;
    LateAnswers later;
};
