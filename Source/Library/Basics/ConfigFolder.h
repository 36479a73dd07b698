#pragma once

#include <JuceHeader.h>

/** Where a Linux desktop has the user's settings. JUCE doesn't know the variable that names another place, as for homes that
    are small or can't be written. */
inline juce::File configFolder()
{
    const auto named = juce::SystemStats::getEnvironmentVariable ("XDG_CONFIG_HOME", {});
    return juce::File::isAbsolutePath (named) ? juce::File (named) : juce::File ("~/.config");
}
