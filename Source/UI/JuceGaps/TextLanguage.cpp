#include "JuceGaps/TextLanguage.h"

#if JUCE_LINUX
juce::String languageOfTexts()
{
    for (const auto* setting : { "LANGUAGE", "LC_ALL", "LC_MESSAGES", "LANG" })
        if (const auto locale = juce::SystemStats::getEnvironmentVariable (setting, {}); locale.isNotEmpty())
            return locale.initialSectionNotContaining ("_.@:");
    return {};
}
#else
juce::String languageOfTexts() { return juce::SystemStats::getUserLanguage(); }
#endif
