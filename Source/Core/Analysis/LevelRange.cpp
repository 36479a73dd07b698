#include "Analysis/LevelRange.h"

#include "Analysis/AnalysisTrack.h"
#include "Numbers/Quantiles.h"

namespace tarnik
{

LevelRange levelRange (std::span<const float> levels)
{
    std::vector<double> audible;

    for (const double level : levels)
        if (level >= silenceLevel)
            audible.push_back (level);

    if (audible.empty())
        return {};

    const auto sorted = sortedNanLast (std::move (audible));
    const auto low = quantile (sorted, 0.1);
    const auto high = quantile (sorted, 0.9);

    return { low, high > low ? high : low + silenceLevel };
}

} // namespace tarnik
