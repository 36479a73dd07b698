#pragma once

#include "Files/ZipRecords.h"

/** Writes a ZIP archive of uncompressed files while they are being made, whatever their size.

    Begin a file, write to its stream, delete the stream; then the next file, and at the end `finish`.
*/
class ZipWriter
{
public:
    /** @param stream must be able to go back to an earlier position, and outlive this object */
    explicit ZipWriter (juce::OutputStream& stream);

    /** Begins a file. What is written to the returned stream is its content. The first kilobyte may be written again, as
        writers of WAV files do with their header. */
    std::unique_ptr<juce::OutputStream> beginFile (const juce::String& name);

    /** Completes the archive. Returns false when any part of it couldn't be written. */
    bool finish();

private:
    class FileContent;

    void write (const void* data, size_t size);
    void moveTo (juce::int64 position);

    juce::OutputStream& stream;
    std::vector<ZipEntry> entries;
    bool failed = false;

    JUCE_DECLARE_NON_COPYABLE (ZipWriter)
};
