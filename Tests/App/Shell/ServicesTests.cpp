#include "App/Support/TestWorkspace.h"
#include "Support/CapturedLog.h"
#include "TrackCache/QvxDatabaseLedger.h"

TEST (Services, AStartKeepsACacheWithinItsLimitAndAllThatOtherProgramsWereGiven)
{
    const TemporaryFolder home;
    const CapturedLog log;
    juce::Array<juce::File> kept;

    {
        TestWorkspace program (home);
        auto& services = program.workspace.services;
        writeSetting (services.dataFolder, "trackCacheLimitGb", 16);

        // Two songs of 6 GB, as far as the ledger knows.
        for (const auto* song : { "a", "b" })
        {
            kept.add (services.trackCache.entryFolder (song));
            kept.getLast().createDirectory();
            QvxDatabaseLedger (services.library).recordUse (song, kept.getLast().getFullPathName(), 6LL << 30);
        }

        for (const auto& file : { trackDragFolder (services).getChildFile ("drag-1/Bass.wav"),
                                  midiDragFolder (services).getChildFile ("techno.mid") })
        {
            file.create();
            file.setLastModificationTime (juce::Time::getCurrentTime() - juce::RelativeTime::days (400));
            kept.add (file);
        }
    }

    TestWorkspace program (home);
    for (const auto& file : kept)
        EXPECT_TRUE (file.exists()) << file.getFullPathName();

    EXPECT_EQ (program.workspace.services.trackCache.limitBytes, 16LL << 30);
    auto commits = 0;
    sqlite3_commit_hook (
        program.workspace.services.library.handle(),
        [] (void* count) { return ++*static_cast<int*> (count), 0; },
        &commits);
    clearTrackCacheNow (program.workspace.services);
    EXPECT_EQ (commits, 1) << "each one waits for the disk";
    EXPECT_FALSE (kept[0].exists());
    EXPECT_TRUE (kept[2].exists());
    deleteDraggedFiles (program.workspace.services);
    EXPECT_FALSE (kept[2].exists() || kept[3].exists());
}

TEST (Services, AReportRunNeitherFollowsNorChangesTheSettingsOfTheUser)
{
    const TemporaryFolder home;
    const CapturedLog log;
    const auto wantedTemplate = [&home] (const CommandLine& commandLine, const juce::String& chosen)
    {
        TestWorkspace program (home, commandLine);
        auto& services = program.workspace.services;
        const auto before = storedSetting (services, "arrangementTemplate").toString();
        EXPECT_TRUE (storeSetting (services, "arrangementTemplate", chosen));
        return before;
    };

    EXPECT_EQ (wantedTemplate ({}, "house"), "techno");
    EXPECT_EQ (wantedTemplate ({ .reportPath = "report.json" }, "trance"), "techno");
    EXPECT_EQ (wantedTemplate ({}, "house"), "house");
}
