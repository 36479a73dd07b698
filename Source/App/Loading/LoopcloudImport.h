#pragma once

#include "Loading/StemLoad.h"

/** Renders a Loopcloud session to stems and loads them. */
class LoopcloudImport
{
public:
    LoopcloudImport (Services& services, QvxMainView& view, StemLoad& load);
    ~LoopcloudImport();

    std::function<void()> onLoopFolderChosen; ///< without a session: for the settings alone

    void startLoopcloudImport (const juce::File& session, const juce::File& loopFolder, bool isReopening = false);

    /** Asks for the folder with the loops, and renders the session if there is one. */
    void chooseLoopFolder (const juce::File& session);

    bool isRunning() const;
    bool isAsking() const; ///< the folder chooser is open
    void cancelImport();
    void tick(); ///< takes the result and shows the progress

private:
    Services& services;
    QvxMainView& view;
    StemLoad& load;
    LateAnswers later;
};
