#pragma once

#include <JuceHeader.h>

class Workspace;

// What a user does with templates.

/** Closes the template editor after edits: for each word of "--editor-closed", "shelf" for an edit of the shown card's template,
    "other" for one that no card uses and "again" for none. Returns whether the versions were built anew. */
juce::var runTemplateManagerScenario (Workspace& workspace);

/** Saves the sections of a finished mix as a template, and returns what the library has stored. */
juce::var runSaveTemplateScenario (Workspace& workspace);

/** Saves versions as templates and deletes these again. Returns what was offered and stored.
    @param card the place of the first one */
juce::var writeTemplateCardReport (Workspace& workspace, int card);
