#include "Basics/FileReplacement.h"
#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>

TEST (FileReplacement, WritesTheTextAsItStands)
{
    TemporaryFolder folder;
    const auto file = folder.file ("plan.txt");
    const auto text = juce::String::fromUTF8 ("Größe\r\nzwei\nZeilen");

    ASSERT_TRUE (replaceFileWithText (file, "something much longer than the text that comes after it"));
    ASSERT_TRUE (replaceFileWithText (file, text));

    juce::MemoryBlock bytes;
    file.loadFileAsData (bytes);
    EXPECT_EQ (bytes.toString().toStdString(), text.toStdString());
    EXPECT_EQ (bytes.getSize(), text.getNumBytesAsUTF8());
    EXPECT_EQ (folder.folder.getNumberOfChildFiles (juce::File::findFiles), 1);
}

TEST (FileReplacement, FailureLeavesTheOldFileAndNothingBesideIt)
{
    TemporaryFolder folder;
    const auto file = folder.file ("plan.txt");
    file.replaceWithText ("old");

    EXPECT_FALSE (replaceFile (file,
                               [] (juce::OutputStream& stream)
                               {
                                   stream << "half of the";
                                   return false;
                               }));
    EXPECT_EQ (file.loadFileAsString(), "old");
    EXPECT_EQ (folder.folder.getNumberOfChildFiles (juce::File::findFiles), 1);

    EXPECT_FALSE (replaceFileWithText (folder.file ("missing/plan.txt"), "new"));
}
