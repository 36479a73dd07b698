#pragma once

#include "Loading/StemLoad.h"
#include "Loopcloud/SessionRender.h"

/** Renders a Loopcloud session to stems and loads them. */
class LoopcloudImport
{
public:
    LoopcloudImport (Services& services, QvxMainView& view, StemLoad& load);
    ~LoopcloudImport();

    std::function<void()> onLoopFolderChosen; ///< without a session: for the settings alone

    /** Renders a session with the loops of the folder in the settings. Without one it asks for the folder; a report run
        refuses. */
    void openSession (const juce::File& session);

    void startLoopcloudImport (const juce::File& session, const juce::File& loopFolder, bool isReopening = false);

    /** Asks for the folder with the loops, and renders the session if there is one. */
    void chooseLoopFolder (const juce::File& session);

    bool isRunning() const { return running != nullptr; }
    bool isAsking() const { return asking; } ///< the folder chooser is open
    void tick(); ///< takes the result and shows the progress

private:
    /** What is rendered. */
    struct Session
    {
        juce::File file;
        juce::File loopFolder;
        bool isReopening = false; ///< the user wants back what was open before
    };

    struct Running;

    void storeLoopFolderAndRetry (const juce::File& session, const juce::File& loopFolder);
    void showLoopcloudProgress();
    void takeResult (const Session& session, const QvxLcRender::Result& result);
    void loadLoopcloudRender (const Session& session, const juce::File& folder);

    void showNoLoopcloudSoundsDialog (const Session& session);
    void askAboutMissingLoops (const Session& session, const QvxLcRender::Result& result);
    void showNotes (const Session& session, const QvxLcRender::Result& result);

    Services& services;
    QvxMainView& view;
    StemLoad& load;

    bool asking = false;
    std::unique_ptr<Running> running; ///< null while nothing is rendered
    LateAnswers later;
};
