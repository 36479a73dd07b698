#pragma once

#include "Intake/CachedLoad.h"

/** How far a load is, small enough for worker threads to write it and for the window to read it without a lock. */
struct LoadProgress
{
    std::uint64_t stage : 8 = 0; ///< of `QvxAnalysisJob::Stage`
    std::uint64_t done : 24 = 0;
    std::uint64_t total : 24 = 0;

    bool operator== (const LoadProgress&) const = default;
};

/** Counts that don't fit become the nearest that does. */
LoadProgress makeLoadProgress (QvxAnalysisJob::Stage stage, int done, int total);

/** What the user reads about it. */
struct LoadProgressTexts
{
    juce::String title; ///< tells all, for whoever sees nothing else of the load
    juce::String step; ///< for the assistant, which shows the detail below it
    juce::String detail;
    double fraction = -1; ///< negative when it isn't known
    bool canBeCancelled = true;
};

/** Nothing when the load has ended.
    @param isReopening the user wants back what was open before, and is told that */
std::optional<LoadProgressTexts>
    describeProgress (const LoadProgress& progress, const juce::String& songName, bool isReopening);

/** Says that a song is being reopened. */
juce::String reopeningText (const juce::String& songName);
