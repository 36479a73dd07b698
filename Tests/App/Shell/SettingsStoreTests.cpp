#include "Shell/SettingsStore.h"
#include "Support/CapturedLog.h"
#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

TEST (SettingsStore, FillsInWhatTheFileLacks)
{
    TemporaryFolder folder;
    CapturedLog log;
    addMissingSettings (folder.folder);
    addMissingSettings (folder.folder);
    EXPECT_EQ (log.lines, juce::StringArray ("Settings | 20 missing key(s) filled in with their default"));

    const auto text = folder.file ("settings.json").loadFileAsString();
    EXPECT_TRUE (text.startsWith ("{\r\n  \"uiScaleFactor\": 1.0,\r\n  \"previewVolumeDb\": 0.0,\r\n")) << text;
    EXPECT_TRUE (text.endsWith ("\"trackCacheLimitGb\": 8,\r\n  \"tourSeen\": false\r\n}")) << text;
}

TEST (SettingsStore, WritesOneKeyAndKeepsTheOthers)
{
    TemporaryFolder folder;
    folder.file ("settings.json")
        .replaceWithText (juce::String::fromUTF8 (R"({"fromLater": [1, "é"], "uiLanguage": "de", "tourSeen": true})"));

    writeSetting (folder.folder, "uiLanguage", "fr");
    writeSetting (folder.folder, "loopcloudFolder", "/loops");

    EXPECT_EQ (juce::JSON::toString (readSettings (folder.folder), true).toStdString(),
               R"({"fromLater": [1, "é"], "uiLanguage": "fr", "tourSeen": true, "loopcloudFolder": "/loops"})");
    EXPECT_EQ (readLoopcloudFolder (folder.folder), "/loops");
}

TEST (SettingsStore, SetsADamagedFileAside)
{
    for (const auto& damaged : { juce::String(),
                                 juce::String ("[1, 2]"),
                                 juce::String ("{ \"tourSeen\": tr"),
                                 "{ \"a\": " + juce::String::repeatedString ("[", 1000000) })
    {
        TemporaryFolder folder;
        CapturedLog log;
        folder.file ("settings.json").replaceWithText (damaged);

        EXPECT_TRUE (readTrackCacheEnabled (folder.folder));
        EXPECT_FALSE (folder.file ("settings.json").exists());

        const auto kept = folder.folder.findChildFiles (juce::File::findFiles, false, "settings.json.kaputt-*");
        ASSERT_EQ (kept.size(), 1);
        EXPECT_EQ (kept[0].loadFileAsString(), damaged);
        EXPECT_EQ (log.lines,
                   juce::StringArray ("Settings | unreadable settings.json set aside as " + kept[0].getFileName()));
    }
}

TEST (SettingsStore, SaysWhenItCannotBeWritten)
{
    TemporaryFolder folder;
    CapturedLog log;
    EXPECT_FALSE (writeSetting (folder.file ("missing"), "uiLanguage", "de"));
    EXPECT_EQ (log.lines,
               juce::StringArray ("Settings | Could not write "
                                  + folder.file ("missing/settings.json").getFullPathName()
                                  + ": No such file or directory"));
}

TEST (SettingsStore, SurvivesSeveralProgramsAtOnce)
{
    TemporaryFolder folder;
    CapturedLog log;
    const auto leftover = folder.file ("Quorvex-0123456789ab.part");
    leftover.create();
    leftover.setLastModificationTime (juce::Time::getCurrentTime() - juce::RelativeTime::hours (2));
    addMissingSettings (folder.folder);
    EXPECT_EQ (folder.folder.getNumberOfChildFiles (juce::File::findFiles), 1);

    std::vector<pid_t> programs;
    for (int program = 0; program < 4; ++program)
    {
        programs.push_back (fork());
        if (programs.back() != 0)
            continue;

        for (int i = 0; i < 20; ++i)
            writeSetting (folder.folder, "program" + juce::String (program) + "-" + juce::String (i), i);
        _exit (0);
    }
    for (const auto program : programs)
        waitpid (program, nullptr, 0);

    EXPECT_EQ (readSettings (folder.folder).getDynamicObject()->getProperties().size(), 20 + 4 * 20);
}

TEST (SettingsStore, LimitsTheTrackCacheToAChoice)
{
    TemporaryFolder folder;
    EXPECT_EQ (trackCacheLimitBytes (folder.folder), 8589934592);

    for (const auto& [stored, gigabytes] : { std::pair (12, 8), { 1, 2 }, { 32, 32 }, { 100, 32 } })
    {
        writeSetting (folder.folder, "trackCacheLimitGb", stored);
        EXPECT_EQ (trackCacheLimitBytes (folder.folder) >> 30, gigabytes) << stored;
    }
}
