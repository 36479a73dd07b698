#pragma once

#include <JuceHeader.h>
#include <map>

/** A web server on this machine that answers with texts which a test has put there. */
class LocalServer : private juce::Thread
{
public:
    struct Answer
    {
        juce::String body;
        int status = 200;
        int announcedLength = -1; ///< negative for that of the body
        bool hangs = false; ///< the connection stays open after the body
    };

    LocalServer();
    ~LocalServer() override;

    juce::String address() const; ///< with a slash at its end

    /** To be filled before the first request. */
    std::map<juce::String, Answer> answers; ///< by path, which begins with a slash

    juce::StringArray requests() const; ///< paths that were asked for

private:
    void run() override;
    void serve (juce::StreamingSocket& connection);

    juce::StreamingSocket listener;
    juce::CriticalSection lock;
    juce::StringArray paths;
};
