#pragma once

#include <JuceHeader.h>

/** Asks for a place on disk. */
struct FileQuestion
{
    juce::String title;
    juce::File start; ///< where the chooser begins, else in the user's home; a name in it is proposed
    juce::String pattern = "*";
    int flags = 0; ///< as `juce::FileBrowserComponent` combines them
};

/** Shows the dialog of the desktop, or JUCE's own where that would do something wrong with the desktop's. Answers with an empty file
    when the user chose none. */
void showFileDialog (const FileQuestion& question, std::function<void (const juce::File& file)> onAnswered);

/** Closes it, if one is open, as if the user had. */
void cancelOpenFileDialog();
