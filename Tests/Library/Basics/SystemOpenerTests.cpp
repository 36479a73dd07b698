#include "Basics/FileReplacement.h"
#include "Basics/SystemOpener.h"
#include "Support/TemporaryFolder.h"

#include <cstdlib>
#include <gtest/gtest.h>

/** Lets the system find programs in one folder only. */
struct ProgramsIn
{
    explicit ProgramsIn (const juce::File& folder) { setenv ("PATH", folder.getFullPathName().toRawUTF8(), 1); }
    ~ProgramsIn() { setenv ("PATH", usual.c_str(), 1); }

    const std::string usual = std::getenv ("PATH");
};

TEST (SystemOpener, HandsTheTextOverAsOneArgumentThatNoShellReads)
{
    TemporaryFolder folder;
    const auto opener = folder.file ("xdg-open");
    replaceFileWithText (opener, "#!/bin/sh\nprintf '%s|' \"$@\" > \"$0.part\"\n/bin/mv \"$0.part\" \"$0.called\"\n");
    opener.setExecutePermission (true);
    const ProgramsIn programs (folder.folder);

    const auto name = "/songs/a b\"; touch " + folder.path() + "/harm; $(touch " + folder.path() + "/harm) 'x'";
    EXPECT_TRUE (openWithSystem (name));

    const auto called = folder.file ("xdg-open.called");
    for (auto tries = 0; tries < 3000 && ! called.exists(); ++tries)
        juce::Thread::sleep (10);
    EXPECT_EQ (called.loadFileAsString(), name + "|");
    EXPECT_FALSE (folder.file ("harm").exists());
}

TEST (SystemOpener, SaysWhenNothingCouldBeStarted)
{
    TemporaryFolder withoutPrograms;
    const ProgramsIn programs (withoutPrograms.folder);
    EXPECT_FALSE (openWithSystem ("https://example.org"));
}

TEST (SystemOpener, ShowsAFileByItsFolder)
{
    TemporaryFolder folder;
    folder.file ("song.wav").create();
    juce::StringArray opened;
    const juce::ScopedValueSetter<decltype (systemOpener)> hook (systemOpener,
                                                                 [&] (const juce::String& path)
                                                                 { return opened.add (path), true; });

    showInFileManager (folder.file ("song.wav"));
    showInFileManager (folder.folder);
    EXPECT_EQ (opened, juce::StringArray (folder.path(), folder.path()));
}
