#pragma once

#include "Intake/AudioLoader.h"

/** What dropped or chosen files and folders hold. */
struct DroppedPaths
{
    juce::StringArray audioFiles;
    QvxAudioLoader::Mode mode = QvxAudioLoader::Mode::Stems;
    juce::Array<juce::File> sessions; ///< of Loopcloud; with any of them, nothing else counts

    bool isOneSession = false; ///< and nothing else was dropped
};

DroppedPaths readDroppedPaths (const juce::StringArray& paths);

/** What has to be opened again for the same song: the files, but in their place each folder of which they are all. So the stems
    that are added to it later belong to the song, and those that the user left out don't. */
juce::StringArray pathsToReopen (const juce::StringArray& files);
