#pragma once

#include <JuceHeader.h>

class Workspace;

/** The title of the window, with what it is about. */
juce::String windowTitle (const juce::String& subject);
juce::String emptyWindowTitle(); ///< before the first song

/** Names the open song in the title and in the header. */
void updateHeaderTexts (Workspace& workspace);

/** Shows everything in the language that was just applied, what the window supplied included. */
void refreshAllTexts (Workspace& workspace);

/** Names the sections anew after the genre in force got other words. */
void refreshSectionWords (Workspace& workspace);
