#include "Basics/FileReplacement.h"

juce::String FileReplacement::errorFor (const juce::File& target) const
{
    if (replaced)
        return {};

    return (written ? "Could not replace " : "Could not write ") + target.getFullPathName();
}

namespace
{
/** A file that knows whether all that was written to it arrived. */
class CheckedFileStream : public juce::FileOutputStream
{
public:
    using juce::FileOutputStream::FileOutputStream;

    bool write (const void* data, size_t size) override
    {
        allAccepted = juce::FileOutputStream::write (data, size) && allAccepted;
        end = std::max (end, getPosition());
        return allAccepted;
    }

    bool writeRepeatedByte (juce::uint8 byte, size_t count) override
    {
        return juce::OutputStream::writeRepeatedByte (byte, count);
    }

    bool isComplete()
    {
        flush();

        // A disk that fills up takes part of the last bytes without calling that an error: only the size tells.
        return allAccepted && getStatus().wasOk() && getFile().getSize() == end;
    }

private:
    bool allAccepted = true;
    juce::int64 end = 0;
};
} // namespace

static bool writeCompletely (const juce::File& file, const std::function<bool (juce::OutputStream&)>& write)
{
    CheckedFileStream stream (file);
    return stream.openedOk() && write (stream) && stream.isComplete();
}

FileReplacement replaceFile (const juce::File& target, const std::function<bool (juce::OutputStream&)>& write)
{
    const juce::TemporaryFile sibling (target);
    if (! writeCompletely (sibling.getFile(), write))
        return {};

    return { true, sibling.overwriteTargetFileWithTemporary() };
}

FileReplacement replaceFileWithText (const juce::File& target, const juce::String& text)
{
    return replaceFile (target,
                        [&] (auto& stream) { return stream.write (text.toRawUTF8(), text.getNumBytesAsUTF8()); });
}
