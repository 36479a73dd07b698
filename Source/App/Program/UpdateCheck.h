#pragma once

#include "Shell/WebTransfer.h"

/** A version as people write it, such as "1.0.3" or "v2": one to four numbers of at most six digits each. */
bool isValidVersionText (const juce::String& text);

juce::String withoutVersionPrefix (const juce::String& text);

/** Tells whether a is a later version than b; a number that is missing counts as 0. */
bool isNewerVersion (const juce::String& a, const juce::String& b);

/** Asks the server once for its newest version. */
class UpdateCheck : private juce::Thread
{
public:
    enum class Status
    {
        failed,
        upToDate,
        available
    };

    struct Result
    {
        Status status = Status::failed;
        juce::String version; ///< the newest one; empty when the check failed
        juce::String downloadUrl; ///< of the page that offers it
    };

    /** Starts at once.
        @param server address of the folder with all downloads
        @param onResult called on the check's own thread, unless the check is deleted before */
    UpdateCheck (const juce::String& server,
                 const juce::String& currentVersion,
                 std::function<void (const Result& result)> onResult);

    /** Ends the request and waits for the thread. */
    ~UpdateCheck() override;

private:
    void run() override;

    const juce::String server;
    const juce::String currentVersion;
    const std::function<void (const Result& result)> onResult;
    WebTransfer transfer;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (UpdateCheck)
};

/** What the server's "version.json" means for someone who has a certain version. */
UpdateCheck::Result parseUpdateManifest (const juce::String& manifest, const juce::String& currentVersion);
