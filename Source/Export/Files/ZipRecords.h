#pragma once

#include <JuceHeader.h>

/** A stored file of a ZIP archive. */
struct ZipEntry
{
    juce::String name;
    juce::uint32 time = 0; ///< date and time of day as MS-DOS writes them
    juce::uint32 checksum = 0; ///< CRC-32 of the content
    juce::int64 size = 0;
    juce::int64 position = 0; ///< where its header begins in the archive
};

juce::uint32 zipTime (const juce::Time& time);

/** What stands before a file's content. Its length depends on the name only. */
juce::MemoryBlock zipFileHeader (const ZipEntry& entry);

/** What stands at the end of an archive: the list of its files, and where the list begins. */
juce::MemoryBlock zipDirectory (const std::vector<ZipEntry>& entries, juce::int64 position);
