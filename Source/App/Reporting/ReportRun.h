#pragma once

#include "Workspace/Workspace.h"

/** Runs the whole program without a window: loads what the command line names, does with it what the options want, and writes
    a report of it as JSON. It asks nothing and always ends by itself. */
class ReportRun
{
public:
    explicit ReportRun (const CommandLine& commandLine);

    /** Hears on the message thread what the process returns: 0, or 1 when something of what was asked for wasn't done. The
        shell has been told of each such thing. */
    std::function<void (int returnValue)> onEnded;

    void start();

private:
    /** What is remembered of the first song while a second one is loaded. */
    struct FirstSong
    {
        juce::String title;
        juce::int64 shownSeed = 0;
        juce::String shownDepth;
    };

    void loadEnded (const juce::String& failure);
    bool startReportSecondPiece();
    Dialogs silentDialogs();
    void tellProblem (const juce::String& problem); ///< to the shell, which also hears that the run failed

    void writeReport (const Song& song, const juce::String& failure);
    void reportProgress (const juce::var& report) const;
    void saveReport (const juce::var& report);

    int returnValue = 0;
    Workspace workspace;
    int loadsDone = 0;
    std::optional<FirstSong> firstSong;
};
