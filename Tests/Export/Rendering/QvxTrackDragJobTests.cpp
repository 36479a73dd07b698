#include "Rendering/QvxTrackDragJob.h"

#include "Support/CapturedLog.h"
#include "Support/MessageLoop.h"
#include "Support/TemporaryFolder.h"

#include <gtest/gtest.h>

class QvxTrackDragJobTests : public testing::Test
{
protected:
    void start (QvxTrackDragJob::Render render)
    {
        job = std::make_unique<QvxTrackDragJob> (
            std::move (render),
            [this] (int done, int total) { progress.push_back (done * 1000 + total); },
            [this] (const juce::File& file) { results.push_back (file); });
    }

    const juce::ScopedJuceInitialiser_GUI messages;
    const TemporaryFolder folder;
    CapturedLog log;
    std::vector<int> progress;
    std::vector<juce::File> results;
    std::unique_ptr<QvxTrackDragJob> job;
};

TEST_F (QvxTrackDragJobTests, HandsOverTheFile)
{
    start (
        [&] (const CancelFlag&, const ExportProgress& report)
        {
            report (0, 100, "Bass");
            report (100, 100, "Bass");
            folder.file ("Bass.wav").create();
            return folder.file ("Bass.wav");
        });

    EXPECT_TRUE (waitUntil ([&] { return ! results.empty(); }));
    EXPECT_EQ (results[0], folder.file ("Bass.wav"));
    EXPECT_EQ (progress, std::vector<int> ({ 100, 100100 }));
    EXPECT_EQ (log.lines, juce::StringArray ("Export | track render completed | Bass.wav"));
}

TEST_F (QvxTrackDragJobTests, SurvivesWhatARenderThrows)
{
    start ([] (const CancelFlag&, const ExportProgress&) -> juce::File { throw std::bad_alloc(); });
    EXPECT_TRUE (waitUntil ([&] { return ! results.empty(); }));
    EXPECT_FALSE (results[0].exists());
    EXPECT_EQ (log.lines[log.lines.size() - 1], "Export | track render failed");
}

TEST_F (QvxTrackDragJobTests, HandsOverNothingOnceItIsCancelled)
{
    for (const auto isWritten : { false, true })
    {
        start (
            [=, this] (const CancelFlag& cancelled, const ExportProgress&)
            {
                while (! isRaised (cancelled))
                    juce::Thread::sleep (1);

                if (isWritten)
                    folder.file ("Bass.wav").create();

                return folder.file ("Bass.wav");
            });
        job = nullptr;
    }

    runMessageLoop (20);
    EXPECT_TRUE (results.empty());
    EXPECT_EQ (log.lines,
               juce::StringArray ({ "Export | track render cancelled", "Export | track render completed | Bass.wav" }));
}

TEST_F (QvxTrackDragJobTests, WaitsForNoDriveThatKeepsSilent)
{
    std::promise<void> drive;
    start (
        [isAwake = drive.get_future().share()] (const CancelFlag&, const ExportProgress&)
        {
            isAwake.wait();
            return juce::File();
        });
    job = nullptr;
    drive.set_value();
    EXPECT_TRUE (waitUntil (
        [&]
        {
            const juce::ScopedLock whileRendering (log.lock);
            return log.lines.contains ("Export | track render cancelled");
        }));
}
