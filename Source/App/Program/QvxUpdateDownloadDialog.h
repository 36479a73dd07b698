#pragma once

#include "Program/UpdateDownload.h"

/** Downloads an installer into a folder while a box shows how far it is, and then shows it in the file manager. The user
    starts it himself. When it can't be had, the page that offers it opens in the browser. */
class QvxUpdateDownloadDialog : private juce::Timer
{
public:
    /** @param server address of the folder with all downloads */
    QvxUpdateDownloadDialog (const juce::String& server,
                             const juce::String& installerName,
                             const juce::File& folder,
                             const juce::String& pageAddress);

    bool isRunning() const { return download != nullptr; }

private:
    void timerCallback() override;
    void end (const juce::String& outcome);

    const juce::String downloadPageUrl;
    double progress = -1; ///< what the box shows; negative while the length is unknown
    std::unique_ptr<juce::AlertWindow> progressBox;
    std::unique_ptr<UpdateDownload> download;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxUpdateDownloadDialog)
};
