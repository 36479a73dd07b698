#include "Preview/QvxSwellJob.h"

#include "Support/TemporaryFolder.h"
#include "Support/WavFile.h"

#include <gtest/gtest.h>

#include <future>

class QvxSwellJobTest : public testing::Test
{
protected:
    SwellRequest requestFor (std::vector<juce::String> paths) const
    {
        SwellRequest request;
        request.secondsPerBar = 1;
        request.plans.assign (paths.size(), { 3, 5, 1, 0.25, 5, 1 });
        request.paths = std::move (paths);
        return request;
    }

    const TemporaryFolder folder;
    const juce::String track = writeWav (folder.file ("track.wav"), makeTone (440, 0.5f, 44100, 2), 44100);
    QvxSwellJob job;
};

TEST_F (QvxSwellJobTest, RendersWhatHasAFile)
{
    std::promise<std::vector<QvxSwellRender::FinishedClip>> delivery;
    job.start (requestFor ({ "", track, folder.file ("missing.wav").getFullPathName(), track }),
               [&] (std::uint64_t, auto clips) { delivery.set_value (std::move (clips)); });
    const auto clips = delivery.get_future().get();

    ASSERT_EQ (clips.size(), 2u);
    for (std::size_t i = 0; i < 2; ++i)
    {
        EXPECT_EQ (clips[i].index, 2 * i + 1);
        EXPECT_EQ (clips[i].clip.sampleRate, 44100);
        EXPECT_EQ (clips[i].track, 3u);
        EXPECT_GT (clips[i].clip.audio.getMagnitude (0, clips[i].clip.audio.getNumSamples()), 0);
    }
}

TEST_F (QvxSwellJobTest, DeliversOnlyTheLatestRequest)
{
    std::atomic<bool> firstDelivered = false;
    std::promise<std::uint64_t> delivery;

    job.start (requestFor (std::vector (10000, track)), [&] (auto, auto) { firstDelivered = true; });
    const auto latest = job.start (requestFor ({}), [&] (auto generation, auto) { delivery.set_value (generation); });
    EXPECT_EQ (delivery.get_future().get(), latest);
    EXPECT_FALSE (firstDelivered);
}
