#include "Projects/ExportNotes.h"

#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>

TEST (ExportNotes, AreThereOnlyWhileTheyAreTrue)
{
    TemporaryFolder folder;
    const auto project = folder.file ("My.Song.rpp");
    const auto write = [&] (const juce::StringArray& warnings)
    { return writeExportNotes (project, "My Song", "2026-12-31 18:00:00", "REAPER", warnings); };

    const auto notes = write ({ "No bass", "No drums" });
    EXPECT_TRUE (notes.ok && notes.written);
    EXPECT_EQ (notes.notesFile.getFileName(), "My.Song - export notes.txt");

    juce::MemoryBlock bytes;
    notes.notesFile.loadFileAsData (bytes);
    EXPECT_EQ (bytes.toString(),
               "Project: My Song\r\nDate: 2026-12-31 18:00:00\r\nFormat: REAPER\r\n\r\n- No bass\r\n- No drums\r\n");

    for (int i = 0; i < 2; ++i)
    {
        const auto nothing = write ({});
        EXPECT_TRUE (nothing.ok && ! nothing.written);
        EXPECT_FALSE (notes.notesFile.exists());
    }

    notes.notesFile.getChildFile ("in the way").create();
    EXPECT_EQ (write ({ "No bass" }).error, "Could not replace the export notes file.");
}
