#pragma once

#include "Program/QvxUpdateDownloadDialog.h"
#include "Program/UpdateCheck.h"
#include "Shell/LateAnswers.h"
#include "Shell/Services.h"

class QvxMainView;

/** Looks for a newer version of the program and offers it. Where the build knows no server, nothing is tried. */
class Updates
{
public:
    Updates (Services& services, QvxMainView& view);

    /** Looks once, and asks the user when there is something new that he hasn't declined before. */
    void checkAtStart();

    /** Looks because the user wants to know, and answers with a sentence. */
    void startUpdateCheck (std::function<void (const juce::String& answer)> onAnswered);

private:
    void startCheck (std::function<void (const UpdateCheck::Result& result)> onResult);
    juce::String onUpdateCheckResult (const UpdateCheck::Result& result);
    void showUpdatePrompt (const UpdateCheck::Result& offer);
    void answerUpdatePrompt (const UpdateCheck::Result& offer, bool isWanted);
    void startDownload (const UpdateCheck::Result& offer);

    Services& services;
    QvxMainView& view;
    bool updateCheckStarted = false; ///< the one at the start

    std::unique_ptr<QvxUpdateDownloadDialog> updateDownloadDialog;
    std::unique_ptr<UpdateCheck> updateCheck; ///< null before the first
    LateAnswers later;
};
