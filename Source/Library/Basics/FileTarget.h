#pragma once

#include <JuceHeader.h>

// Where a file may be written that somebody named.

/** What a target may replace. */
enum class TargetKind
{
    file,
    folder ///< a project that is a folder
};

/** Why a target must stay as it is, to end a sentence with; empty when it may be written. Only ordinary files are replaced,
    never a device or a pipe, and none of the open song, by whatever name or link it is reached.
    @param songFiles what the open song plays from
*/
juce::String findTargetProblem (const juce::File& target,
                                const juce::StringArray& songFiles = {},
                                TargetKind kind = TargetKind::file);

/** The same as a whole sentence for the user. */
juce::String
    refusalOfTarget (const juce::File& target, const juce::StringArray& songFiles, TargetKind kind = TargetKind::file);

/** Whether something that exists may be changed. JUCE believes that an administrator may always, also on a disk that is
    mounted to be read only. */
bool isWritable (const juce::File& fileOrFolder);

/** Makes a folder below a place that exists, and those on the way there. JUCE would make the place, too, although the user may
    just have moved it away. */
juce::Result createFolderIn (const juce::File& place, const juce::File& folder);

/** The file that a link leads to, even if there is none yet; any other file itself. */
juce::File followLinks (const juce::File& file);
