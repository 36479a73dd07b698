#pragma once

#include <JuceHeader.h>

/** What only Logic itself can make, and every project therefore begins with. It isn't part of the program: who builds
    Quorvex puts the files into Resources/Logic, under the names given here. */
struct LogicTemplates
{
    std::string_view oneTrack; ///< "OneTrack": the "ProjectData" of a project with one audio track
    std::string_view twoTracks; ///< "TwoTracks": that of the same project with a second audio track
    std::string_view region; ///< "Region": that of a project with an audio region
    std::string_view displayState; ///< "DisplayState.plist"
    std::string_view displayStateArchive; ///< "DisplayStateArchive"
};

/** The templates that projects are made from. Tests put others in their place. */
extern LogicTemplates logicTemplates;

/** A sentence for the user when no Logic project can be written, since a template is missing or damaged. */
juce::String findLogicTemplateError();
