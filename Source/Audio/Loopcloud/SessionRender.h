#pragma once

#include "Basics/CancelFlag.h"
#include "Loopcloud/QvxLcSources.h"

/** Turns a Loopcloud session into a folder of tracks that can be loaded like any other. */
namespace QvxLcRender
{
struct Result
{
    juce::File folder; ///< holds the rendered tracks; none after a failure
    juce::File loopFolder; ///< set by the import when this folder holds none of the session's loops
    juce::String error; ///< empty if all went well
    juce::String summary; ///< one line about the session
    juce::StringArray missing; ///< names of loops that have no file
    juce::StringArray notes; ///< what will sound different from Loopcloud
    int bars = 0;
    int loopCount = 0; ///< loops that could be used

    bool hasMissingOrNotes() const { return ! missing.isEmpty() || ! notes.isEmpty(); }
};

/** Hears how many of the session's tracks are rendered. It is called from several threads, but one at a time. */
using Progress = std::function<void (int rendered, int tracks)>;

/** Renders every track of a session to a WAV file, unless the same was done before. */
Result render (const QvxLcSession& session,
               const QvxLcSources& sources,
               const juce::File& dataFolder,
               const CancelFlag& cancel,
               const Progress& progress);
} // namespace QvxLcRender
