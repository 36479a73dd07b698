#pragma once

#include "Database/QvxLibraryDatabase.h"

/** Where a system leaves what it notes about crashed programs. Only Windows does, in these places. */
struct CrashFolders
{
    std::vector<juce::File> dumps;
    std::vector<juce::File> errorReports; ///< with a folder for each report

    static CrashFolders ofThisSystem();
};

struct DiagnosticReportResult
{
    juce::File zipFile; ///< no file when the report couldn't be written
    juce::StringArray files; ///< names in the archive, in their order
    juce::String error; ///< why it couldn't be written; empty otherwise

    bool wasWritten() const { return error.isEmpty(); }
};

/** Writes an archive that helps with a problem: the log, the settings, a text about the library (not its contents), a text
    about program and system, and what the system noted about crashes of Quorvex in the last two days. Nobody but the user gets
    it. */
DiagnosticReportResult writeDiagnosticReport (const juce::File& targetFolder,
                                              const juce::File& dataFolder,
                                              QvxLibraryDatabase& library,
                                              const CrashFolders& crashes);

/** The user's "Downloads", or his home folder where there is none. */
juce::File defaultDiagnosticFolder();

/** What the archive will contain, and the question whether to go on. */
juce::String diagnosticReportContentsText();
