#pragma once

#include <JuceHeader.h>

/** JUCE's parsers call themselves for every level of a text, so that one with many thousands of levels ends the program.
    These take at most 200 levels and otherwise find nothing, as in any text that is broken. */
std::unique_ptr<juce::XmlElement> parseXmlWithinLimit (const juce::String& text);
juce::var parseJsonWithinLimit (const juce::String& text);
