#include "Support/LocalServer.h"

LocalServer::LocalServer()
    : Thread ("local server")
{
    listener.createListener (0, "127.0.0.1");
    startThread();
}

LocalServer::~LocalServer()
{
    signalThreadShouldExit();
    juce::StreamingSocket().connect ("127.0.0.1", listener.getBoundPort(), 1000); // wakes the thread up
    waitForThreadToExit (-1);
}

juce::String LocalServer::address() const { return "http://127.0.0.1:" + juce::String (listener.getBoundPort()) + "/"; }

juce::StringArray LocalServer::requests() const
{
    const juce::ScopedLock scope (lock);
    return paths;
}

void LocalServer::run()
{
    while (! threadShouldExit())
        if (const std::unique_ptr<juce::StreamingSocket> connection (listener.waitForNextConnection());
            connection != nullptr && ! threadShouldExit())
            serve (*connection);
}

void LocalServer::serve (juce::StreamingSocket& connection)
{
    juce::String request;
    char letter = 0;
    while (! request.endsWith ("\r\n\r\n") && connection.read (&letter, 1, true) == 1)
        request += letter;

    const auto path = request.fromFirstOccurrenceOf (" ", false, false).upToFirstOccurrenceOf (" ", false, false);
    {
        const juce::ScopedLock scope (lock);
        paths.add (path);
    }

    const auto found = answers.find (path.upToFirstOccurrenceOf ("?", false, false));
    const auto answer = found != answers.end() ? found->second : Answer { "not found", 404 };
    const auto length = answer.announcedLength < 0 ? (int) answer.body.getNumBytesAsUTF8() : answer.announcedLength;
    const auto text = "HTTP/1.1 " + juce::String (answer.status) + " Answer\r\nContent-Length: " + juce::String (length)
                      + "\r\nConnection: close\r\n\r\n" + answer.body;
    connection.write (text.toRawUTF8(), (int) text.getNumBytesAsUTF8());

    // Nothing more comes from the other side, so this waits until it gives up.
    if (answer.hangs)
        while (! threadShouldExit() && connection.waitUntilReady (true, 50) == 0)
        {
        }
}
