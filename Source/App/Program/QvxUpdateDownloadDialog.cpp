#include "Program/QvxUpdateDownloadDialog.h"

#include "Basics/SystemOpener.h"
#include "JuceGaps/MainWindow.h"
#include "Shell/Dialogs.h"

QvxUpdateDownloadDialog::QvxUpdateDownloadDialog (const juce::String& server,
                                                  const juce::String& installerName,
                                                  const juce::File& folder,
                                                  const juce::String& pageAddress)
    : downloadPageUrl (pageAddress)
{
    if (installerName.isEmpty() || folder.createDirectory().failed())
    {
        openWithSystem (downloadPageUrl);
        return;
    }

    progressBox = std::make_unique<juce::AlertWindow> (TRANS ("Update available"),
                                                       TRANS ("Downloading to your Downloads folder..."),
                                                       juce::MessageBoxIconType::NoIcon,
                                                       mainWindow());
    progressBox->addProgressBarComponent (progress);
    progressBox->addButton (TRANS ("Cancel"), 0);
    keepReturnFromCancelling (*progressBox);
    progressBox->enterModalState();

    juce::Logger::writeToLog ("Start | update download started | " + installerName);
    download = std::make_unique<UpdateDownload> (juce::URL (server + installerName),
                                                 folder.getChildFile (installerName).getNonexistentSibling());
    startTimer (20);
}

void QvxUpdateDownloadDialog::end (const juce::String& outcome)
{
    stopTimer();
    download = nullptr;
    progressBox = nullptr;
    juce::Logger::writeToLog ("Start | update download " + outcome);
}

void QvxUpdateDownloadDialog::timerCallback()
{
    // Another box may lie in front of this one, which isn't the user's "Cancel".
    if (! progressBox->isCurrentlyModal (false))
        return end ("cancelled");

    progress = download->getProgress();

    if (download->isRunning())
        return;

    const auto installer = download->getResult();
    end (installer.existsAsFile() ? "finished" : "failed");

    if (installer.existsAsFile())
        showInFileManager (installer);
    else
        openWithSystem (downloadPageUrl);
}
