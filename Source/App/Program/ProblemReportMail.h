#pragma once

#include <JuceHeader.h>

/** The "mailto:" address of a letter to the support with this text. */
juce::String mailToUrl (const juce::String& body);

/** The same with a text that tells which program on which system has a problem, cut to the length that mail programs take.
    @param homePath a path below the user's home folder, which goes into the text without the user's name */
juce::String problemReportMail (const juce::String& version,
                                const juce::String& system,
                                const juce::String& language,
                                const juce::String& homePath);
