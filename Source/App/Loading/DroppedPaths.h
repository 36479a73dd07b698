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
