#include "Shell/DataFolder.h"

#include "Basics/ConfigFolder.h"

juce::File dataFolder()
{
#if JUCE_WINDOWS
    return juce::File::getSpecialLocation (juce::File::windowsLocalAppData).getChildFile ("Quorvex");
#else
    return configFolder().getChildFile ("Quorvex");
#endif
}
