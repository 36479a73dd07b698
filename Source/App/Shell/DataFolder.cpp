#include "Shell/DataFolder.h"

#include "Basics/ConfigFolder.h"

juce::File dataFolder()
{
#if JUCE_WINDOWS
    return juce::File::getSpecialLocation (juce::File::windowsLocalAppData).getChildFile ("Quorvex");
#else
    const auto folder = configFolder().getChildFile ("Quorvex");
    const juce::File earlier ("~/.config/Quorvex"); // versions before this one had all users' work there
    return ! folder.exists() && earlier.exists() ? earlier : folder;
#endif
}
