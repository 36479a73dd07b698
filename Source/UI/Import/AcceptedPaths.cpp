#include "Import/AcceptedPaths.h"

#include "Intake/AudioFiles.h"

bool folderHasAudioFiles (const juce::String& path)
{
    const auto pattern = juce::String (audioFilePattern) + ";*.lcsession";
    const auto file = juce::File::createFileWithoutCheckingPath (path);

    return file.isDirectory() ? ! findFilesSkippingHidden (file, false, pattern).isEmpty()
                              : matchesPattern (file, pattern);
}
