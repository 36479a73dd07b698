#include "Preview/QvxMixJob.h"

#include "Preview/MixBuild.h"

/** When a build fails there is nothing to play, and the log says why. */
static std::optional<BuiltMix> buildOrExplain (const MixRequest& request, const CancelFlag& cancelled)
{
    try
    {
        return buildMix (request, cancelled);
    }
    catch (const std::exception& error)
    {
        BuiltMix failed;
        failed.empty = true;
        failed.versionMode = request.versionMode;
        failed.trackCount = static_cast<int> (request.tracks.size());
        failed.notes.push_back ("Mix | build failed | " + juce::String (error.what()));
        return failed;
    }
}

std::uint64_t QvxMixJob::start (MixRequest request, Callback onBuilt)
{
    return job.start (
        [this, request = std::move (request), onBuilt = std::move (onBuilt)] (std::uint64_t generation,
                                                                              const CancelFlag& cancelled)
        {
            if (auto built = buildOrExplain (request, cancelled); built && isCurrent (generation) && onBuilt)
                onBuilt (generation, std::move (*built));
        });
}
