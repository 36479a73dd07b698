#pragma once

#include <JuceHeader.h>

/** Writes every message of `juce::Logger::writeToLog` as a line with its time to "logs/quorvex.log" in the data folder.
    Any thread may log. A line that can't be written is dropped. */
class QvxLog : public juce::Logger
{
public:
    explicit QvxLog (const juce::File& dataFolder);

    void logMessage (const juce::String& message) override;

private:
    bool appendToLogFile (const juce::String& text) const;

    const juce::File file;
    juce::CriticalSection lock;
    bool headerWritten = false;

    JUCE_DECLARE_NON_COPYABLE_WITH_LEAK_DETECTOR (QvxLog)
};
