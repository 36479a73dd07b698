#pragma once

#include "Preview/LatestJob.h"
#include "Preview/MixRequest.h"
#include "Preview/QvxMix.h"

/** Builds preview mixes in the background. A new request cancels the build that still runs. */
class QvxMixJob
{
public:
    /** Gets the mix on the job's thread, and must not wait for the thread that calls `start` or `stop`. */
    using Callback = std::function<void (std::uint64_t generation, BuiltMix)>;

    /** Returns the generation of the build. Nothing comes of it once a later one has begun. */
    std::uint64_t start (MixRequest request, Callback onBuilt);

    void stop() { job.stop(); }

    /** Whether the mix of this generation is still wanted. */
    bool isCurrent (std::uint64_t generation) const { return job.isCurrent (generation); }

private:
    LatestJob job;
};
