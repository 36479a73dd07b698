#include "Projects/SpareProject.h"

#include "Basics/FileReplacement.h"
#include "Basics/FileTarget.h"
#include "Plan/ProjectRecords.h"

static FileReplacement copyFile (const juce::File& from, const juce::File& to)
{
    return replaceFile (to,
                        [&] (juce::OutputStream& stream)
                        {
                            juce::FileInputStream source (from);
                            return source.openedOk()
                                   && stream.writeFromInputStream (source, -1) == source.getTotalLength();
                        });
}

SpareProject::SpareProject (const juce::File& projectFile)
    : project (followLinks (projectFile))
{
    if (! project.existsAsFile())
        return;

    copy = oldSiblingOf (project).getNonexistentSibling();
    error = copyFile (project, copy).errorFor (copy);
}

SpareProject::~SpareProject()
{
    if (copy != juce::File())
        copy.deleteFile();
}

void SpareProject::bringBack (juce::String& problem)
{
    if (copy == juce::File())
        project.deleteFile();
    else if (! copy.replaceFileIn (project))
        problem << " The old project is still at " << std::exchange (copy, juce::File()).getFullPathName();
}
