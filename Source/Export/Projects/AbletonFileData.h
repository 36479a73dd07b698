#pragma once

#include <JuceHeader.h>

/** The path of a sample as a Live set keeps it beside the readable one, in hexadecimal digits: on Windows the path, on a Mac
    an alias. Without it Live may find no sample at all. */
juce::String abletonFileData (const juce::String& path);

/** The checksum by which Live recognises a sample that has moved; 0 when it can't be read. */
int abletonChecksum (const juce::File& sample);
