#include "App/Support/TestWorkspace.h"
#include "BenchmarkFolder.h"
#include "Support/MessageLoop.h"
#include "Support/SongFiles.h"

#include <benchmark/benchmark.h>

namespace
{
/** Notes how long the message thread is busy at a time, by asking it for a sign of life every millisecond. */
class LongestBlock : private juce::Thread
{
public:
    LongestBlock()
        : Thread ("signs of life")
    {
        startThread();
    }

    ~LongestBlock() override { stopThread (-1); }

    double milliseconds() const { return longest; }

private:
    void run() override
    {
        while (! threadShouldExit())
        {
            const auto asked = juce::Time::getMillisecondCounterHiRes();
            const auto answered = std::make_shared<juce::WaitableEvent>();
            juce::MessageManager::callAsync ([answered] { answered->signal(); });

            while (! answered->wait (100) && ! threadShouldExit())
            {
            }

            if (! threadShouldExit())
                longest = std::max (longest.load(), juce::Time::getMillisecondCounterHiRes() - asked);

            wait (1);
        }
    }

    std::atomic<double> longest = 0;
};
} // namespace

/** From the drop of a folder that was loaded before to the first sound that Play would give. */
static void dropToMix (benchmark::State& state)
{
    const TemporaryFolder home;
    juce::StringArray dropped { benchmarkFolder() };

    if (dropped[0].isEmpty())
        dropped = writeSong (home.file ("song"), 17);

    TestWorkspace program (home);
    program.load (dropped);
    double longest = 0;

    for (auto _ : state)
    {
        const LongestBlock block;

        if (const auto failure = program.load (dropped); failure.isNotEmpty())
            state.SkipWithError (failure.toRawUTF8());

        waitUntil ([&] { return program.workspace.output.player.lengthSeconds() > 0; });
        longest = std::max (longest, block.milliseconds());
    }

    state.counters["longest block of the window, ms"] = longest;
}

BENCHMARK (dropToMix)->Name ("from drop to mix")->Unit (benchmark::kMillisecond)->UseRealTime();
