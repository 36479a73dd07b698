#pragma once

#include "Loading/ExampleCatalogue.h"
#include "Shell/WebTransfer.h"

/** Downloads the files of an example one after the other. What a run that ended early has got stays for the next one. */
class QvxExampleDownload : private juce::Thread
{
public:
    enum class State
    {
        running,
        finished,
        failed,
        cancelled
    };

    struct Status
    {
        juce::int64 bytesDone = 0;
        juce::int64 totalBytes = 0;
        int file = 1; ///< that is being downloaded
        int fileCount = 0;
        State state = State::running;
        bool noConnection = false; ///< it failed before anything arrived
    };

    /** Starts at once.
        @param server address of the folder with all downloads */
    QvxExampleDownload (const juce::String& server, const juce::File& examples, const ExampleEntry& entry);

    /** Waits for the thread. */
    ~QvxExampleDownload() override;

    void cancel();
    Status status() const;

private:
    void run() override;
    State downloadAll();
    State moveIntoPlace() const;
    bool downloadExampleFile (const juce::String& name);

    const juce::String server;
    const juce::File folder;
    const juce::File staging;
    const ExampleEntry entry;

    WebTransfer transfer;

    std::atomic<juce::int64> bytesDone = 0;
    std::atomic<int> currentFile = 1;
    std::atomic<State> state = State::running;
    std::atomic<bool> receivedAny = false;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxExampleDownload)
};
