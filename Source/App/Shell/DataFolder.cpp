#include "Shell/DataFolder.h"

#include "Basics/ConfigFolder.h"

juce::File dataFolder()
{
#if JUCE_WINDOWS
    return juce::File::getSpecialLocation (juce::File::windowsLocalAppData).getChildFile ("Quorvex");
#else
    const auto place = configFolder(), folder = place.getChildFile ("Quorvex");

    // Earlier versions had all work in the usual place, wherever other programs have their settings. An empty place was made for
    // this run.
    const juce::File usual ("~/.config/Quorvex");
    const auto isOwnPlace = place.getNumberOfChildFiles (juce::File::findFilesAndDirectories) == 0;
    return folder.exists() || isOwnPlace || ! usual.exists() ? folder : usual;
#endif
}
