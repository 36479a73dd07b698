#pragma once

#include "Projects/ProjectExport.h"

/** An entry of the export menu. */
struct ExportFormatEntry
{
    int id = 0; ///< tells the entries apart; the log and the chosen item know it
    juce::String label;
    bool separatorBefore = false;
    bool enabled = true;
};

/** What the ids of the entries stand for. */
namespace ExportId
{
enum
{
    dawproject = 1,
    planText = 2,
    planTable = 3,
    trackZip = 4,
    fullMix = 5,
    reaper = 6,
    abletonLive = 7,
    logic = 8
};
}

/** The entries in their order. */
std::vector<ExportFormatEntry> exportFormatList();

/** How a project format is talked about. */
struct ProjectFormatWords
{
    juce::String ending; ///< of its files, with the dot
    juce::String chooserTitle;
    juce::String logWord;
    juce::String productName;
    juce::String writtenTitle;
    juce::String failedTitle;
};

ProjectFormatWords wordsFor (ProjectFormat format);
