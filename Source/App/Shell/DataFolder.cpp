#include "Shell/DataFolder.h"

#include "Basics/ConfigFolder.h"

juce::File dataFolder()
{
#if JUCE_WINDOWS
    return juce::File::getSpecialLocation (juce::File::windowsLocalAppData).getChildFile ("Quorvex");
#else
    const auto folder = configFolder().getChildFile ("Quorvex");

    // Work in the usual place stays in use, also when a terminal or an editor names another one.
    const juce::File usual ("~/.config/Quorvex");
    return ! folder.exists() && usual.exists() ? usual : folder;
#endif
}
