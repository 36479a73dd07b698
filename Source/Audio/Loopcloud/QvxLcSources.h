#pragma once

#include "Basics/CancelFlag.h"
#include "Loopcloud/QvxLcSession.h"

/** The files that belong to the loops of a session. */
struct QvxLcSources
{
    struct Match
    {
        juce::String uuid; ///< this and the next three are those of the session's loop
        juce::String name;
        juce::String hash;
        double bpm = 0;
        juce::File file;
        bool hashMatched = false; ///< otherwise only the name tells that it is the loop
    };

    std::vector<Match> found;
    juce::StringArray missing; ///< names of loops that have no file
};

/** Looks for the loops of a session in the folder where Loopcloud keeps them. When it is cancelled, it compares no more
    files and goes by their names. */
QvxLcSources
    findLoopcloudSources (const QvxLcSession& session, const juce::File& loopFolder, const CancelFlag& cancel = {});

/** SHA-256 of a whole file as 64 lower-case digits; empty when it can't be read. */
juce::String fileDigest (const juce::File& file);
