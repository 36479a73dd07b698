#pragma once

#include "Basics/CancelFlag.h"

#include <atomic>
#include <cstdint>
#include <functional>
#include <thread>

/** Works on one thing at a time on a thread of its own. Whoever starts something new has no use for the result of what
    was started before: that is cancelled and waited for. Every start and stop begins a new generation, by which late
    results are told from those of the latest start.
*/
class LatestJob
{
public:
    LatestJob() = default;
    ~LatestJob() { stop(); }

    /** Looks at the flag so often that nobody notices the wait for its end, and throws nothing. */
    using Work = std::function<void (std::uint64_t generation, const CancelFlag& cancelled)>;

    /** Begins something new and returns its generation. */
    std::uint64_t start (Work work);

    /** Cancels the work and waits for its end. */
    void stop();

    /** Whether this is the latest start, and it wasn't stopped. */
    bool isCurrent (std::uint64_t generation) const { return generation == latestGeneration; }

private:
    std::atomic<std::uint64_t> latestGeneration = 0;
    std::shared_ptr<std::atomic<bool>> cancelled;
    std::thread worker;
};
