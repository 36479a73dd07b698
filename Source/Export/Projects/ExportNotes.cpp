#include "Projects/ExportNotes.h"

#include "Basics/FileReplacement.h"

juce::File exportNotesFileFor (const juce::File& projectFile)
{
    return projectFile.getSiblingFile (projectFile.getFileNameWithoutExtension() + " - export notes.txt");
}

juce::String exportNotesText (const juce::String& projectName,
                              const juce::String& date,
                              const juce::String& formatName,
                              const juce::StringArray& warnings)
{
    juce::String text;
    text << "Project: " << projectName << "\n"
         << "Date: " << date << "\n"
         << "Format: " << formatName << "\n\n";
    for (const auto& warning : warnings)
        text << "- " << warning << "\n";
    return text;
}

ExportNotesResult writeExportNotes (const juce::File& projectFile,
                                    const juce::String& projectName,
                                    const juce::String& date,
                                    const juce::String& formatName,
                                    const juce::StringArray& warnings)
{
    ExportNotesResult result;
    result.notesFile = exportNotesFileFor (projectFile);

    if (warnings.isEmpty())
    {
        result.ok = ! result.notesFile.existsAsFile() || result.notesFile.deleteFile();
        if (! result.ok)
            result.error = "Could not remove the old export notes file.";
        return result;
    }

    const auto text = exportNotesText (projectName, date, formatName, warnings);
    const auto outcome = replaceFileWithText (result.notesFile, text.replace ("\n", "\r\n"));
    result.ok = result.written = outcome;
    if (! outcome)
        result.error = outcome.written || outcome.refused ? "Could not replace the export notes file."
                                                          : "Could not write the export notes file.";
    return result;
}
