#include "Shell/DataFolder.h"

juce::File dataFolder()
{
#if JUCE_WINDOWS
    const auto place = juce::File::windowsLocalAppData;
#else
    const auto place = juce::File::userApplicationDataDirectory;
#endif
    return juce::File::getSpecialLocation (place).getChildFile ("Quorvex");
}
