#include "Program/QvxUpdateDownloadDialog.h"
#include "Program/UpdateCheck.h"
#include "Support/CapturedLog.h"
#include "Support/LocalServer.h"
#include "Support/MessageLoop.h"
#include "Support/TemporaryFolder.h"

#include "Basics/SystemOpener.h"

#include <gtest/gtest.h>

using Status = UpdateCheck::Status;

TEST (Versions, AreComparedNumberByNumber)
{
    for (const auto* valid : { "1.0.3", " v1.2.10 ", "V2", "999999.0.0.1" })
        EXPECT_TRUE (isValidVersionText (valid)) << valid;

    for (const auto* invalid : { "", "v", "vv1", "1..2", ".1", "1.2.", "1.2.3.4.5", "1234567", "1.2-beta", "1. 2" })
        EXPECT_FALSE (isValidVersionText (invalid)) << invalid;

    for (const auto& [newer, older] : { std::pair ("1.0.10", "1.0.9"), { "v2", "1.9.9" }, { "1.0.0.1", "1" } })
    {
        EXPECT_TRUE (isNewerVersion (newer, older)) << newer;
        EXPECT_FALSE (isNewerVersion (older, newer)) << newer;
    }

    EXPECT_FALSE (isNewerVersion ("1.0", "1.0.0"));
    EXPECT_FALSE (isNewerVersion ("2-beta", "1"));
}

TEST (UpdateManifest, IsTakenOnlyWithAVersionAndASafeAddress)
{
    const auto parse = [] (const juce::String& version, const juce::String& download)
    { return parseUpdateManifest (R"({"version": )" + version + R"(, "download": )" + download + "}", "1.0.3"); };

    const auto newer = parse (R"(" v1.1 ")", R"("HTTPS://example.org/get")");
    EXPECT_EQ (newer.status, Status::available);
    EXPECT_EQ (newer.version, "v1.1");
    EXPECT_EQ (newer.downloadUrl, "HTTPS://example.org/get");
    EXPECT_EQ (parse (R"("1.0.3")", R"("https://example.org")").status, Status::upToDate);
    EXPECT_EQ (parse (R"("1.0.2")", R"("https://example.org")").status, Status::upToDate);

    for (const auto* address :
         { R"("http://example.org")", R"("https://example.org/a b")", R"("file:///bin/sh")", "7" })
        EXPECT_EQ (parse (R"("2")", address).status, Status::failed) << address;

    EXPECT_EQ (parse ("2", R"("https://example.org")").status, Status::failed);
    EXPECT_EQ (parseUpdateManifest ("[1]", "1").status, Status::failed);
    EXPECT_EQ (parseUpdateManifest ("", "1").status, Status::failed);
}

//======================================================================================================================
TEST (UpdateCheck, AnswersOnceAndLogsFailures)
{
    CapturedLog log;
    LocalServer server;
    server.answers["/version.json"] = { R"({"version": "2", "download": "https://example.org"})" };
    std::atomic<int> answers = 0;
    UpdateCheck::Result result;
    const auto keep = [&] (const UpdateCheck::Result& answer)
    {
        result = answer;
        ++answers;
    };

    {
        const UpdateCheck check (server.address(), "1.0.3", keep);
        ASSERT_TRUE (waitUntil ([&] { return answers == 1; }));
    }
    EXPECT_EQ (result.version, "2");
    EXPECT_TRUE (server.requests()[0].startsWith ("/version.json?t="));

    const UpdateCheck check (server.address() + "missing/", "1.0.3", keep);
    ASSERT_TRUE (waitUntil ([&] { return answers == 2; }));
    EXPECT_EQ (result.status, Status::failed);
    EXPECT_EQ (log.lines, juce::StringArray ("Start | update check failed"));
}

TEST (UpdateCheck, IsOverAtOnceWhenNobodyWaitsForIt)
{
    juce::StreamingSocket silentServer;
    silentServer.createListener (0, "127.0.0.1");
    const auto address = "http://127.0.0.1:" + juce::String (silentServer.getBoundPort()) + "/";

    const auto start = juce::Time::getMillisecondCounter();
    {
        const UpdateCheck check (address, "1", [] (const auto&) { ADD_FAILURE() << "nobody wants to know"; });
        juce::Thread::sleep (100);
    }
    EXPECT_LT (juce::Time::getMillisecondCounter() - start, 7000u);
}

//======================================================================================================================
namespace
{
/** A download whose end opens nothing but is noted. */
class UpdateDownloadTest : public testing::Test
{
protected:
    UpdateDownloadTest()
    {
        systemOpener = [this] (const juce::String& address)
        {
            opened.add (address);
            return true;
        };
    }

    ~UpdateDownloadTest() override { systemOpener = before; }

    std::unique_ptr<QvxUpdateDownloadDialog> start (const juce::String& name)
    {
        return std::make_unique<QvxUpdateDownloadDialog> (server.address(), name, folder.folder, page);
    }

    juce::StringArray files() const
    {
        juce::StringArray names;
        for (const auto& file : folder.folder.findChildFiles (juce::File::findFiles, false))
            names.add (file.getFileName());
        names.sort (false);
        return names;
    }

    const juce::String page = "https://example.org/page";
    const std::function<bool (const juce::String&)> before = systemOpener;
    juce::StringArray opened;
    CapturedLog log;
    const TemporaryFolder folder;
    LocalServer server;
};
} // namespace

TEST_F (UpdateDownloadTest, LeavesAnOlderInstallerAndShowsTheNewOne)
{
    const auto name = installerFileName ("v1.2", true);
    EXPECT_EQ (name, "Quorvex_V1.2_Windows.exe");
    folder.file (name).replaceWithText ("older");
    server.answers["/" + name] = { "installer" };

    const auto dialog = start (name);
    ASSERT_TRUE (waitUntil ([&] { return ! dialog->isRunning(); }));
    EXPECT_EQ (files(), juce::StringArray ("Quorvex_V1.2_Windows(2).exe", name));
    EXPECT_EQ (folder.file ("Quorvex_V1.2_Windows(2).exe").loadFileAsString(), "installer");
    EXPECT_EQ (opened, juce::StringArray (folder.path()));
}

TEST_F (UpdateDownloadTest, OpensThePageWhenTheInstallerCantBeHad)
{
    server.answers["/short.exe"] = { "inst", 200, 9 };

    for (const auto* name : { "", "missing.exe", "short.exe" })
    {
        opened.clear();
        const auto dialog = start (name);
        ASSERT_TRUE (waitUntil ([&] { return ! dialog->isRunning(); })) << name;
        EXPECT_EQ (opened, juce::StringArray (page)) << name;
        EXPECT_TRUE (files().isEmpty()) << name;
    }
}

TEST_F (UpdateDownloadTest, EndsOnlyWithItsOwnBox)
{
    server.answers["/large.exe"] = { juce::String::repeatedString ("i", 100000), 200, 200000, true };
    juce::DocumentWindow window ({}, {}, 0);
    window.setBounds (0, 0, 700, 300);
    const auto dialog = start ("large.exe");
    auto* box = juce::Component::getCurrentlyModalComponent();
    ASSERT_NE (box, nullptr);
    EXPECT_NEAR (box->getScreenBounds().getCentreX(), 350, 2);
    ASSERT_TRUE (waitUntil ([&] { return files() == juce::StringArray ("large.exe.part"); }));

    {
        juce::AlertWindow warning ("Something else", {}, juce::MessageBoxIconType::NoIcon);
        warning.enterModalState();
        runMessageLoop (100);
        EXPECT_TRUE (dialog->isRunning());
    }

    box->getPeer()->handleKeyPress (juce::KeyPress (juce::KeyPress::returnKey)); // once more than it took to begin
    runMessageLoop (100);
    ASSERT_TRUE (dialog->isRunning());

    box->exitModalState (0);
    ASSERT_TRUE (waitUntil ([&] { return ! dialog->isRunning(); }));
    EXPECT_TRUE (files().isEmpty());
    EXPECT_TRUE (opened.isEmpty());
    EXPECT_EQ (log.lines[log.lines.size() - 1], "Start | update download cancelled");
}
