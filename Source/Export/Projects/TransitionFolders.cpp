#include "Projects/TransitionFolders.h"

juce::File firstSourceFolder (const ProjectExportRequest& request)
{
    for (const auto& track : buildExportPlan (planRequestOf (request)).tracks)
        if (track.path.isNotEmpty())
            return juce::File (track.path).getParentDirectory();
    return {};
}

juce::File transitionFolderFor (const ProjectExportRequest& request, const juce::File& projectFile)
{
    const auto stemFolder = firstSourceFolder (request);
    auto name = juce::File::createLegalFileName (projectFile.getFileName()).trim();
    if (stemFolder == juce::File() || name.isEmpty() || name == "." || name == "..")
        return {};

    // Two projects must not share a folder: the second one would replace what the first one plays.
    if (projectFile.getParentDirectory() != stemFolder || name != projectFile.getFileName())
        name << " "
             << juce::String::toHexString (projectFile.getFullPathName().hashCode64())
                    .paddedLeft ('0', 16)
                    .substring (8);
    return stemFolder.getChildFile ("Quorvex FX").getChildFile (name);
}
