#include "Shell/WebTransfer.h"

/** Returns false when nothing can be fetched any more. */
bool WebTransfer::useStream (juce::WebInputStream* newStream)
{
    const juce::ScopedLock scope (streamLock);
    activeStream = newStream;
    return ! cancelled;
}

void WebTransfer::cancel()
{
    const juce::ScopedLock scope (streamLock);
    cancelled = true;

    if (activeStream != nullptr)
        activeStream->cancel();
}

bool WebTransfer::fetch (const juce::URL& address, int connectionTimeoutMs, const Receiver& receive)
{
    juce::WebInputStream request (address, false);
    request.withConnectionTimeout (connectionTimeoutMs);
    const juce::ScopeGuard forgetStream { [this] { useStream (nullptr); } };

    if (! useStream (&request) || ! request.connect (nullptr) || cancelled || request.getStatusCode() != 200)
        return false;

    const auto announced = request.getResponseHeaders()["Content-Length"].getLargeIntValue();
    std::vector<char> piece (65536);
    juce::int64 received = 0;

    for (;;)
    {
        const auto count = request.read (piece.data(), (int) piece.size());

        if (count < 1 || cancelled)
            return ! cancelled && received > 0 && (announced <= 0 || received == announced);

        if (! receive (piece.data(), (size_t) count, announced))
            return false;

        received += count;
    }
}

std::optional<juce::String> WebTransfer::fetchText (const juce::URL& address, int connectionTimeoutMs, size_t mostBytes)
{
    std::string text;
    const auto keep = [&] (const char* bytes, size_t count, juce::int64)
    {
        text.append (bytes, count);
        return text.size() <= mostBytes;
    };

    if (! fetch (address, connectionTimeoutMs, keep))
        return {};

    return juce::String::fromUTF8 (text.data(), (int) text.size());
}

bool WebTransfer::fetchFile (const juce::URL& address,
                             int connectionTimeoutMs,
                             const juce::File& file,
                             const Progress& onProgress)
{
    file.deleteFile();

    {
        juce::FileOutputStream output (file, 16384);
        const auto save = [&] (const char* bytes, size_t count, juce::int64 announced)
        {
            if (! output.write (bytes, count))
                return false;

            onProgress (output.getPosition(), announced);
            return true;
        };

        if (output.openedOk() && fetch (address, connectionTimeoutMs, save))
        {
            output.flush();

            if (output.getStatus().wasOk())
                return true;
        }
    }

    file.deleteFile();
    return false;
}
