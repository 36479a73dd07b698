#pragma once

#include <JuceHeader.h>

class Workspace;

// Checks of what the window promises its users. Each works on the open song as a user would, by the callbacks of the views, and
// adds the promises to the report with whether they were kept. An environment variable switches it on. Nothing is put back:
// each check begins with what the one before has left.

void runLengthEditCheck (Workspace& workspace, const juce::var& report); ///< TARNIK_CHECK_LENGTH_EDIT
void runDiceCheck (Workspace& workspace,
                   const juce::var& report); ///< TARNIK_CHECK_DICE; "nothing" expects a spent song
void runDeleteCheck (Workspace& workspace, const juce::var& report); ///< TARNIK_CHECK_DELETE
void runAllFxCheck (Workspace& workspace, const juce::var& report); ///< TARNIK_CHECK_ALLFX
