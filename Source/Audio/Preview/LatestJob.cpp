#include "Preview/LatestJob.h"

std::uint64_t LatestJob::start (Work work)
{
    stop();
    cancelled = std::make_shared<std::atomic<bool>> (false);
    const auto generation = ++latestGeneration;
    worker = std::thread (std::move (work), generation, cancelled);
    return generation;
}

void LatestJob::stop()
{
    ++latestGeneration;

    if (worker.joinable())
    {
        *cancelled = true;
        worker.join();
    }
}
