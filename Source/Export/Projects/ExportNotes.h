#pragma once

#include <JuceHeader.h>

/** How it went to write the notes of an export. */
struct ExportNotesResult
{
    bool ok = false; ///< the folder holds the notes of this export, or none when there is nothing to say
    bool written = false; ///< there are notes
    juce::File notesFile; ///< where they are or would be
    juce::String error; ///< a sentence for the user; empty when all went well
};

/** Writes what a project lacks into a text file beside it. Without warnings it removes the one of an earlier export.
    @param projectFile a file, or the folder of a Logic project
*/
ExportNotesResult writeExportNotes (const juce::File& projectFile,
                                    const juce::String& projectName,
                                    const juce::String& date,
                                    const juce::String& formatName,
                                    const juce::StringArray& warnings);

juce::File exportNotesFileFor (const juce::File& projectFile);

/** The notes as a text whose lines end with a line feed only. */
juce::String exportNotesText (const juce::String& projectName,
                              const juce::String& date,
                              const juce::String& formatName,
                              const juce::StringArray& warnings);
