#pragma once

#include <JuceHeader.h>

// JSON only holds valid text, but the names of files may be in an old encoding, as ZIP archives leave them. From here they come back
// whole: what the user did with a stem is found by its name.

juce::String jsonWithFileNames (const juce::var& json);

/** Finds nothing in a text that is broken. */
juce::var parseJsonWithFileNames (const juce::String& text);

/** A copy in which a function has changed every text, also the names of members. */
juce::var withEachText (const juce::var& json, const std::function<juce::String (const juce::String&)>& change);
