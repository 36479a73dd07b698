#pragma once

#include <JuceHeader.h>

// How a Live set refers to its samples.

/** The folders and the file of a path, one after the other, without drive letter. */
juce::StringArray foldersAndFileOf (const juce::String& path);

/** The way from a folder to a file or another folder, with "/" between the steps and ".." for one folder up. Returns `to`
    unchanged when they have no folder in common or lie on different drives. */
juce::String relativeSamplePath (const juce::String& from, const juce::String& to, bool ignoreCase);

/** Whether a path leads to a file from anywhere. */
bool isAbsolutePath (const juce::String& path);

/** The steps from a set's folder to the folder of a sample, an empty one for each folder up. */
juce::StringArray abletonSamplePath (const juce::File& setFolder, const juce::File& sample);
