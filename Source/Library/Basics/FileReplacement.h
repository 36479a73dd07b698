#pragma once

#include <JuceHeader.h>

/** Writes a new file beside the target and moves it into the target's place once it is complete. Returns false when
    anything fails, `write` included; the target is then as it was before. */
bool replaceFile (const juce::File& target, const std::function<bool (juce::OutputStream&)>& write);

/** The same for a text: UTF-8, with the line ends that it has. */
bool replaceFileWithText (const juce::File& target, const juce::String& text);
