#pragma once

#include <JuceHeader.h>

/** The audio files that the program can load. */
inline constexpr auto audioFilePattern = "*.wav;*.flac;*.aiff;*.aif;*.mp3";

/** Tells whether a file's name matches a pattern, upper and lower case being the same. */
bool matchesPattern (const juce::File& file, const juce::String& pattern);

/** Files that match a pattern, upper and lower case being the same, but none that is hidden inside the folder or lies in
    a hidden folder there. Empty when the folder doesn't exist. */
juce::Array<juce::File> findFilesSkippingHidden (const juce::File& folder, bool recursive, const juce::String& pattern);

/** The audio files among dropped or chosen paths, and those that lie directly in the folders among them. Of what a folder
    holds beside its stems, mixes that this program exported don't count. */
juce::StringArray collectAudioFiles (const juce::StringArray& paths);

/** Tells whether the paths are one audio file, which is then taken for a finished mix; a folder never is. */
bool isSingleMixedFile (const juce::StringArray& paths);

/** Tells whether the dropped paths were all made for drags out of this program, so that they aren't loaded back. Files of the open
    song may be dropped: after a whole folder one of its tracks, or a mix that was exported anew. */
bool isOwnDragDrop (const juce::StringArray& droppedPaths, const juce::StringArray& dragFolders);
