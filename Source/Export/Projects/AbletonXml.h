#pragma once

#include <JuceHeader.h>

// Live keeps nearly everything in attributes named "Value" of elements without content.

/** The element that a path of names leads to, the first of each name; null when there is none. */
juce::XmlElement* childAtPath (juce::XmlElement& element, const juce::String& path);

/** Sets the value of the element at a path. */
void setLiveValue (juce::XmlElement& element, const juce::String& path, const juce::String& value);

/** Fills a list of folders, which replaces the one that is there. */
void setRelativePathElements (juce::XmlElement& list, const juce::StringArray& folders);

/** A number as Live writes it: up to six decimals, and none that are zero at the end. */
juce::String abletonNumberText (double number);
