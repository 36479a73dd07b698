#include "Shell/QvxLog.h"

#include "Basics/FilePath.h"
#include "Shell/VersionText.h"

#include <fstream>

/** A longer file is deleted before the next line. */
static constexpr juce::int64 maximumBytes = 10 * 1024 * 1024;

/** Separates the runs of the program in the file and names build and system. */
static juce::String headerText()
{
    return "\nQuorvex " + versionText() + " | started " + juce::Time::getCurrentTime().toString (true, true, true, true)
           + " | " + juce::SystemStats::getOperatingSystemName() + "\n";
}

static juce::String timeOfDay()
{
    const auto now = juce::Time::getCurrentTime();
    return juce::String::formatted ("%02d:%02d:%02d.%03d",
                                    now.getHours(),
                                    now.getMinutes(),
                                    now.getSeconds(),
                                    now.getMilliseconds());
}

QvxLog::QvxLog (const juce::File& dataFolder)
    : file (dataFolder.getChildFile ("logs/quorvex.log"))
{
}

void QvxLog::logMessage (const juce::String& message)
{
    const juce::ScopedLock oneLineAtATime (lock);
    try
    {
        file.getParentDirectory().createDirectory();
        if (file.getSize() > maximumBytes && file.deleteFile())
            headerWritten = false;

        if (! headerWritten)
            headerWritten = appendToLogFile (headerText());

        appendToLogFile (timeOfDay() + " " + message + "\n");
    }
    catch (...)
    {
        // Whatever was being done matters more than its line in the log.
    }
}

bool QvxLog::appendToLogFile (const juce::String& text) const
{
    // The system itself puts the text at the end: a second Quorvex that runs at the same time writes to the same file.
    std::ofstream stream (standardPath (file), std::ios::binary | std::ios::app);
    stream << text.toRawUTF8() << std::flush;
    return stream.good();
}
