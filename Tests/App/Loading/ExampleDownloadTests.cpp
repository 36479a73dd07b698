#include "Loading/ExampleTile.h"
#include "Support/CapturedLog.h"
#include "Support/LocalServer.h"
#include "Support/MessageLoop.h"
#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>

using State = QvxExampleDownload::State;
using TileState = QvxExampleTiles::State;

namespace
{
class ExampleDownload : public testing::Test
{
protected:
    QvxExampleDownload::Status download()
    {
        const QvxExampleDownload running (server.address(), folder.folder, entry);
        EXPECT_TRUE (waitUntil ([&] { return running.status().state != State::running; }));
        return running.status();
    }

    juce::String textOf (const juce::String& path) const { return folder.file (path).loadFileAsString(); }

    const TemporaryFolder folder;
    const ExampleEntry entry { "stems", "Example stems", "a piece", "stems-a", { "Kick (1).wav", "Bass.wav" }, 8 };
    CapturedLog log;
    LocalServer server;
};
} // namespace

TEST_F (ExampleDownload, MovesInWholeAndTakesTheOldOnesPlace)
{
    folder.file ("stems-a/old.wav").create();
    server.answers = { { "/stems-a/Kick%20(1).wav", { "kick" } }, { "/stems-a/Bass.wav", { "bass" } } };

    const auto status = download();
    EXPECT_EQ (status.state, State::finished);
    EXPECT_EQ (status.bytesDone, 8);
    EXPECT_EQ (textOf ("stems-a/Kick (1).wav"), "kick");
    EXPECT_EQ (folder.folder.getNumberOfChildFiles (juce::File::findFilesAndDirectories), 1);
}

TEST_F (ExampleDownload, GoesOnWhereTheConnectionWasLost)
{
    server.answers = { { "/stems-a/Kick%20(1).wav", { "kick" } }, { "/stems-a/Bass.wav", { "ba", 200, 4 } } };
    const auto lost = download();
    EXPECT_EQ (lost.state, State::failed);
    EXPECT_FALSE (lost.noConnection);
    EXPECT_FALSE (folder.file ("stems-a").exists());

    const auto tile = exampleTile (entry, folder.folder, TileState::connectionLost);
    EXPECT_EQ (tile.detail, "Connection lost. Click to resume.");
    EXPECT_EQ (tile.progress, 0.5);

    server.answers["/stems-a/Bass.wav"] = { "bass" };
    EXPECT_EQ (download().bytesDone, 8);
    EXPECT_EQ (textOf ("stems-a/Bass.wav"), "bass");
    EXPECT_EQ (server.requests().size(), 3);
}

TEST_F (ExampleDownload, TellsThatNothingCameAtAll)
{
    const auto status = download(); // the server answers 404
    EXPECT_EQ (status.state, State::failed);
    EXPECT_TRUE (status.noConnection);
}

TEST_F (ExampleDownload, StopsAtOnceWhenItIsCancelled)
{
    server.answers = { { "/stems-a/Kick%20(1).wav",
                         { juce::String::repeatedString ("k", 100000), 200, 200000, true } } };
    QvxExampleDownload running (server.address(), folder.folder, entry);
    ASSERT_TRUE (waitUntil ([&] { return running.status().bytesDone > 0; }));
    running.cancel();
    ASSERT_TRUE (waitUntil ([&] { return running.status().state == State::cancelled; }));
    EXPECT_EQ (folder.file (".stems-a.part").getNumberOfChildFiles (juce::File::findFiles), 0);
}

TEST (ExampleCatalogue, TellsSizesInMegabytes)
{
    for (const auto& [bytes, text] : { std::pair (0, "-"),
                                       { 999'999, "< 1 MB" },
                                       { 1'000'000, "1 MB" },
                                       { 2'500'000, "3 MB" },
                                       { 6'423'680, "6 MB" } })
        EXPECT_EQ (exampleSizeText (bytes), text);

    const auto tile = downloadingTile (exampleCatalogue()[0], { 12'000'000, 45'000'000, 2, 6 });
    EXPECT_EQ (tile.tag, "12 of 45 MB");
    EXPECT_EQ (tile.detail, "Downloading 2 of 6 files");
}
