#include "LogicPackage/LogicTemplates.h"

#include "Logic/LogicBlocks.h"

#include <LogicResources.h>

LogicTemplates logicTemplates { .oneTrack = LogicResources::find ("OneTrack"),
                                .twoTracks = LogicResources::find ("TwoTracks"),
                                .region = LogicResources::find ("Region"),
                                .displayState = LogicResources::find ("DisplayState.plist"),
                                .displayStateArchive = LogicResources::find ("DisplayStateArchive") };

juce::String findLogicTemplateError()
{
    const auto& [oneTrack, twoTracks, region, displayState, displayStateArchive] = logicTemplates;
    const auto isProject = [] (std::string_view image) { return tarnik::parseProjectData (image).error.empty(); };
    const auto areThere = isProject (oneTrack) && isProject (twoTracks) && isProject (region) && ! displayState.empty()
                          && ! displayStateArchive.empty();
    return areThere ? "" : "The Logic project template could not be read.";
}
