#pragma once

#include <JuceHeader.h>

/** The language of the system's texts. On Linux, JUCE tells that in which addresses are written: an English system with German
    formats would show German texts. */
juce::String languageOfTexts();
