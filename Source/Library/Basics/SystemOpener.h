#pragma once

#include <JuceHeader.h>

/** Opens a file, a folder, a web or a mail address with the program that the system has for it. Returns false when
    none could be started. JUCE's own functions for this pass the text through a shell on Linux: don't use them. */
bool openWithSystem (const juce::String& fileOrAddress);

/** Shows a file in the file manager by opening the folder that holds it; a folder is opened itself. */
bool showInFileManager (const juce::File& file);

/** What `openWithSystem` calls. Tests put a function of their own here and see what would have been opened. */
extern std::function<bool (const juce::String& fileOrAddress)> systemOpener;
