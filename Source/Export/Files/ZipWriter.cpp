/*
 * Writes the files of an archive one after the other and closes with their list. A stream from
 * beginFile holds back the first 1024 bytes and passes the rest straight on; when it is deleted,
 * it goes back to write the header and the beginning with the final size and checksum. Only then
 * does the file enter the list, so the stream has to be gone before the next file begins and
 * before finish. After a failure nothing more is written.
 */
#include "Files/ZipWriter.h"

#include <zlib.h>

static juce::uint32 checksumOf (const void* data, size_t size, juce::uint32 before = 0)
{
    return static_cast<juce::uint32> (crc32_z (before, static_cast<const Bytef*> (data), size));
}

/** Keeps the beginning of a file until its end, since it may change, and passes the rest on at once. */
class ZipWriter::FileContent : public juce::OutputStream
{
public:
    FileContent (ZipWriter& archiveToFill, const juce::String& name)
        : archive (archiveToFill)
    {
        entry.name = name;
        entry.time = zipTime (juce::Time::getCurrentTime());
        entry.position = archive.stream.getPosition();
    }

    ~FileContent() override
    {
        const auto restSize = entry.size - static_cast<juce::int64> (beginning.getSize());
        // The beginning may be rewritten after the rest has gone out, so each has its own checksum
        // until here.
        entry.checksum = static_cast<juce::uint32> (
            crc32_combine (checksumOf (beginning.getData(), beginning.getSize()), restChecksum, restSize));

        const auto end = archive.stream.getPosition();
        archive.moveTo (entry.position);
        writeBeginning();
        // Without a rest, header and beginning were written just now for the first time, and the
        // archive already stands behind them.
        if (restSize > 0)
            archive.moveTo (end);

        archive.entries.push_back (entry);
    }

    bool write (const void* data, size_t size) override
    {
        // A first write of 1500 bytes keeps 1024 and passes on 476. Writing 44 bytes at position 0
        // afterwards changes only the kept part.
        const auto place = static_cast<size_t> (position);
        const auto sizeInBeginning = place < beginningCapacity ? std::min (size, beginningCapacity - place) : 0;
        if (sizeInBeginning > 0)
        {
            beginning.ensureSize (place + sizeInBeginning);
            beginning.copyFrom (data, static_cast<int> (place), sizeInBeginning);
            advance (sizeInBeginning);
        }

        if (sizeInBeginning < size)
            writeRest (static_cast<const char*> (data) + sizeInBeginning, size - sizeInBeginning);
        return ! archive.failed;
    }

    juce::int64 getPosition() override { return position; }

    bool setPosition (juce::int64 newPosition) override
    {
        if (newPosition < 0 || newPosition > entry.size)
            return false;

        position = newPosition;
        return true;
    }

    void flush() override {}

private:
    void writeRest (const char* data, size_t size)
    {
        if (position != entry.size) // this part is in the archive already
        {
            archive.failed = true;
            return;
        }

        // The first bytes of the rest need header and beginning before them. This header is
        // provisional; the final one has the same length and covers it exactly.
        if (entry.size == static_cast<juce::int64> (beginningCapacity))
            writeBeginning();

        archive.write (data, size);
        restChecksum = checksumOf (data, size, restChecksum);
        advance (size);
    }

    void writeBeginning()
    {
        const auto header = zipFileHeader (entry);
        archive.write (header.getData(), header.getSize());
        archive.write (beginning.getData(), beginning.getSize());
    }

    void advance (size_t size)
    {
        position += static_cast<juce::int64> (size);
        // Rewriting earlier bytes leaves the size alone.
        entry.size = std::max (entry.size, position);
    }

    static constexpr size_t beginningCapacity = 1024;

    ZipWriter& archive;
    ZipEntry entry;
    juce::MemoryBlock beginning;
    juce::uint32 restChecksum = 0;
    juce::int64 position = 0;
};

//==============================================================================
ZipWriter::ZipWriter (juce::OutputStream& streamToUse)
    : stream (streamToUse)
{
}

std::unique_ptr<juce::OutputStream> ZipWriter::beginFile (const juce::String& name)
{
    return std::make_unique<FileContent> (*this, name);
}

bool ZipWriter::finish()
{
    const auto directory = zipDirectory (entries, stream.getPosition());
    write (directory.getData(), directory.getSize());
    return ! failed;
}

void ZipWriter::write (const void* data, size_t size) { failed = failed || (size > 0 && ! stream.write (data, size)); }

void ZipWriter::moveTo (juce::int64 position) { failed = failed || ! stream.setPosition (position); }
