#include "Preview/QvxSwellJob.h"

#include "Support/TemporaryFolder.h"
#include "Support/WavFile.h"

#include <gtest/gtest.h>

#include <future>

TEST (QvxSwellJob, RendersWhatHasASource)
{
    const TemporaryFolder folder;
    const auto owner = std::make_shared<int>();

    SwellRequest request;
    request.defaultRate = 22050;
    request.secondsPerBar = 1;
    request.plans.assign (5, { 3, 5, 1, 0.25, 5, 1 });
    request.planSource = { -1, 0, 1, 2 }; // the last one falls back to its track, number 3
    request.paths = { writeWav (folder.file ("track.wav"), makeTone (440, 0.5f, 44100, 2), 44100),
                      "",
                      folder.file ("missing.wav").getFullPathName() };
    request.sources = { nullptr,
                        std::make_shared<juce::AudioBuffer<float>> (makeTone (440, 0.5f, 8000, 2)),
                        nullptr,
                        std::make_shared<juce::AudioBuffer<float>> (makeTone (440, 0.5f, 22050, 2)) };
    request.rates = { 0, 8000 };
    request.owner = owner;
    request.checkOwner = true;

    std::promise<std::vector<QvxSwellRender::FinishedClip>> delivery;
    QvxSwellJob job;
    job.start (request, [&] (std::uint64_t, auto clips) { delivery.set_value (std::move (clips)); });
    const auto clips = delivery.get_future().get();

    ASSERT_EQ (clips.size(), 3u);
    const std::pair<std::size_t, double> expected[] = { { 1, 44100 }, { 2, 8000 }, { 4, 22050 } };
    for (std::size_t i = 0; i < 3; ++i)
    {
        EXPECT_EQ (clips[i].index, expected[i].first);
        EXPECT_EQ (clips[i].clip.sampleRate, expected[i].second);
        EXPECT_EQ (clips[i].track, 3u);
        EXPECT_GT (clips[i].clip.audio.getMagnitude (0, clips[i].clip.audio.getNumSamples()), 0);
    }
}

TEST (QvxSwellJob, ForgetsSwellsThatNobodyWantsAnyMore)
{
    SwellRequest request;
    request.owner = std::make_shared<int>(); // gone at once
    std::promise<void> ignoringTheOwner;
    bool delivered = false;
    QvxSwellJob job;

    request.checkOwner = true;
    job.start (request, [&] (auto, auto) { delivered = true; });
    juce::Thread::sleep (50);
    request.checkOwner = false;
    job.start (request, [&] (auto, auto) { ignoringTheOwner.set_value(); });
    ignoringTheOwner.get_future().get();
    EXPECT_FALSE (delivered);
}
