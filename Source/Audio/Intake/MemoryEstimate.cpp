#include "Intake/MemoryEstimate.h"

#include <algorithm>
#include <numeric>

std::uint64_t estimateStemMemory (std::span<const double> seconds, QvxAudioLoader::Mode mode)
{
    constexpr double bytesPerSecond = tarnik::analysisSampleRate * sizeof (float);
    constexpr double mixes = 3; // one plays, one fades out, and the next is built
    constexpr double bands = 3; // of a finished mix, which are kept beside it

    // Files are read piece by piece, so nothing of them counts but the mono tracks that stay.
    const auto tracks = std::accumulate (seconds.begin(), seconds.end(), 0.0);
    const auto longest = seconds.empty() ? 0 : std::ranges::max (seconds);
    const auto total = tracks * (mode == QvxAudioLoader::Mode::FullMix ? 1 + bands : 1) + longest * mixes;
    return static_cast<std::uint64_t> (std::min (total * bytesPerSecond, 0x1p63));
}

bool exceedsMemoryShare (std::uint64_t neededBytes, std::uint64_t availableBytes, unsigned percent)
{
    return percent > 100 || static_cast<double> (neededBytes) * 100 > static_cast<double> (availableBytes) * percent;
}
