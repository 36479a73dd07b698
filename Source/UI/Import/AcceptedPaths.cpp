#include "Import/AcceptedPaths.h"

static bool isAcceptedName (const juce::String& name)
{
    static constexpr const char* extensions[] = { ".wav", ".flac", ".aiff", ".aif", ".mp3", ".lcsession" };
    return std::ranges::any_of (extensions, [&name] (auto* extension) { return name.endsWithIgnoreCase (extension); });
}

bool folderHasAudioFiles (const juce::String& path)
{
    if (! juce::File::isAbsolutePath (path) || ! juce::File (path).isDirectory())
        return isAcceptedName (path);

    for (auto& entry : juce::RangedDirectoryIterator (juce::File (path), false))
        if (isAcceptedName (entry.getFile().getFileName()))
            return true;
    return false;
}
