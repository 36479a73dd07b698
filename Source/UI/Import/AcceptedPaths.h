#pragma once

#include <JuceHeader.h>

/** Whether a dropped path can be loaded: a file by its extension, a folder when such a file lies directly inside it
    and isn't hidden. */
bool folderHasAudioFiles (const juce::String& path);
