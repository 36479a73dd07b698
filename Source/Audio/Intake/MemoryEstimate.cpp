#include "Intake/MemoryEstimate.h"

#include "Analysis/AnalysisTrack.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <vector>

using tarnik::analysisSampleRate;

static bool isPlausible (const StemSize& stem)
{
    constexpr int mostChannels = 256;

    return std::isfinite (stem.seconds) && stem.seconds >= 0 && std::isfinite (stem.sampleRate) && stem.sampleRate > 0
           && stem.channels >= 1 && stem.channels <= mostChannels;
}

/** The mono track, which stays in memory. */
static double keptBytes (const StemSize& stem) { return stem.seconds * analysisSampleRate * sizeof (float); }

/** The samples of all channels, once as they are read and once more for computing. */
static double decodingBytes (const StemSize& stem)
{
    const auto perFrame = stem.sampleRate * (sizeof (float) + sizeof (double)) + analysisSampleRate * sizeof (double);
    return stem.channels * perFrame * stem.seconds;
}

/** Returns false when the sum grows too large for its type. */
static bool add (std::uint64_t& sum, std::uint64_t amount)
{
    sum += amount;
    return sum >= amount;
}

std::optional<std::uint64_t> estimateStemMemory (std::span<const StemSize> stems)
{
    constexpr std::size_t filesAtOnce = 4;

    std::uint64_t sum = 0;
    std::vector<std::uint64_t> passing; // what each file needs only while it is being decoded
    for (const auto& stem : stems)
    {
        const auto total = std::ceil (decodingBytes (stem) + keptBytes (stem));
        if (! isPlausible (stem) || ! (total < 0x1p64))
            return {};

        const auto kept = static_cast<std::uint64_t> (std::ceil (keptBytes (stem)));
        passing.push_back (static_cast<std::uint64_t> (total) - kept);
        if (! add (sum, kept))
            return {};
    }

    std::sort (passing.begin(), passing.end(), std::greater());
    passing.resize (std::min (passing.size(), filesAtOnce));
    const auto fits = std::all_of (passing.begin(), passing.end(), [&] (auto bytes) { return add (sum, bytes); });
    return fits ? std::optional (sum) : std::nullopt;
}

bool exceedsMemoryShare (std::uint64_t neededBytes, std::uint64_t availableBytes, unsigned percent)
{
    return percent > 100 || static_cast<double> (neededBytes) * 100 > static_cast<double> (availableBytes) * percent;
}
