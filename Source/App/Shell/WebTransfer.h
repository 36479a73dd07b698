#pragma once

#include <JuceHeader.h>
#include <optional>

/** What a thread asks of a web server, one thing after the other. Any other thread can end it. Only an answer that has
    arrived whole counts. */
class WebTransfer
{
public:
    /** Called while an answer arrives; `announced` is 0 when the server didn't tell its length. */
    using Progress = std::function<void (juce::int64 received, juce::int64 announced)>;

    WebTransfer() = default;

    /** Fetches a short text; one with more bytes than allowed counts as none. */
    std::optional<juce::String> fetchText (const juce::URL& address, int connectionTimeoutMs, size_t mostBytes);

    /** Saves what lies at an address into a file, of which nothing is left when that fails. */
    bool fetchFile (const juce::URL& address,
                    int connectionTimeoutMs,
                    const juce::File& file,
                    const Progress& onProgress);

    /** Ends what is being fetched; nothing can be fetched any more. */
    void cancel();

private:
    using Receiver = std::function<bool (const char* bytes, size_t count, juce::int64 announced)>;

    bool fetch (const juce::URL& address, int connectionTimeoutMs, const Receiver& receive);
    bool useStream (juce::WebInputStream* newStream);

    juce::CriticalSection streamLock;
    juce::WebInputStream* activeStream = nullptr;
    std::atomic<bool> cancelled = false;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (WebTransfer)
};
