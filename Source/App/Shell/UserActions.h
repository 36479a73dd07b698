#pragma once

#include <JuceHeader.h>

/** Writes what the user did into the log, before anything comes of it: "User | " and the parts, with " | " between them. */
template <typename... Details>
void logUserAction (const juce::String& action, const Details&... details)
{
    juce::StringArray parts { "User", action };
    (parts.add (juce::String (details)), ...);
    juce::Logger::writeToLog (parts.joinIntoString (" | "));
}

inline juce::String onOrOff (bool isOn) { return isOn ? "on" : "off"; }
inline juce::String yesOrNo (bool isSo) { return isSo ? "yes" : "no"; }
