#include "Basics/FileReplacement.h"

static bool writeCompletely (const juce::File& file, const std::function<bool (juce::OutputStream&)>& write)
{
    juce::FileOutputStream stream (file);
    if (stream.failedToOpen() || ! write (stream))
        return false;

    // A full disk may show only now, when the last bytes leave the stream's buffer.
    stream.flush();
    return stream.getStatus().wasOk();
}

bool replaceFile (const juce::File& target, const std::function<bool (juce::OutputStream&)>& write)
{
    const juce::TemporaryFile sibling (target);
    return writeCompletely (sibling.getFile(), write) && sibling.overwriteTargetFileWithTemporary();
}

bool replaceFileWithText (const juce::File& target, const juce::String& text)
{
    return replaceFile (target,
                        [&] (auto& stream) { return stream.write (text.toRawUTF8(), text.getNumBytesAsUTF8()); });
}
