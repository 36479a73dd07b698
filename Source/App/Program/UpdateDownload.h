#pragma once

#include "Shell/WebTransfer.h"

/** The installer of a version on the server; empty for a text that names no version. */
juce::String installerFileName (const juce::String& version, bool windows);

/** Downloads an installer. Until it is whole it has another name. */
class UpdateDownload : private juce::Thread
{
public:
    /** Starts at once. */
    UpdateDownload (const juce::URL& address, const juce::File& target);

    /** Cancels it if it still runs, and waits for the thread. */
    ~UpdateDownload() override;

    bool isRunning() const { return isThreadRunning(); }
    double getProgress() const { return progress; } ///< 0 to 1; negative while the length is unknown

    /** The finished installer, once the download has ended; no file when it failed. */
    juce::File getResult() const { return isRunning() ? juce::File() : result; }

private:
    void run() override;

    const juce::URL url;
    const juce::File target;
    juce::File result;
    std::atomic<double> progress = -1;
    WebTransfer transfer;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (UpdateDownload)
};
