#include "Analysis/NoveltyCurve.h"

#include "Analysis/BarFeatures.h"
#include "Numbers/NumberRules.h"
#include "Numbers/Quantiles.h"

#include <algorithm>
#include <cmath>

namespace tarnik::sections
{

/** The mean feature vector of several bars. */
static std::vector<double> meanVector (std::span<const FeatureRecord> bars)
{
    std::vector<double> sums (bars.front().vector.size());

    for (const auto& bar : bars)
        std::ranges::transform (sums, bar.vector, sums.begin(), std::plus());

    for (auto& sum : sums)
        sum /= static_cast<double> (bars.size());

    return sums;
}

static double distance (const std::vector<double>& a, const std::vector<double>& b)
{
    auto sum = 0.0;

    for (std::size_t i = 0; i < a.size(); ++i)
        sum += (a[i] - b[i]) * (a[i] - b[i]);

    return std::sqrt (sum / static_cast<double> (a.size()));
}

std::vector<float> noveltyCurve (std::span<const FeatureRecord> bars, int barsOnEachSide)
{
    const auto window = static_cast<std::size_t> (barsOnEachSide);
    std::vector<float> curve (bars.size() + 1);
    std::vector<std::vector<double>> means;

    for (std::size_t start = 0; start + window <= bars.size(); ++start)
    {
        means.push_back (meanVector (bars.subspan (start, window)));

        if (start >= window)
            curve[start + 1] = static_cast<float> (distance (means[start - window], means[start]));
    }

    if (const auto largest = jsMaxOf (curve); largest > 0)
        for (auto& value : curve)
            value = static_cast<float> (value / largest);

    return curve;
}

//==============================================================================
/** The mean level of the bars from the one to the other index, which is excluded. */
static double meanLevel (std::span<const FeatureRecord> bars, std::size_t from, std::size_t to)
{
    return mean (bars.subspan (from, to - from), &FeatureRecord::level);
}

std::vector<NoveltyPeak> noveltyPeaks (const std::vector<float>& curve, std::span<const FeatureRecord> bars)
{
    constexpr auto smallestPeak = 0.3;
    constexpr std::size_t reach = 4;
    constexpr std::size_t firstBar = 2; // the start of the piece is no change

    std::vector<NoveltyPeak> peaks;

    if (bars.empty())
        return peaks;

    std::vector<double> levels;
    std::ranges::transform (bars, std::back_inserter (levels), &FeatureRecord::level);
    const auto quiet = orZero (quantile (sortedNanLast (levels), 0.1));

    for (auto bar = firstBar; bar < curve.size(); ++bar)
    {
        const auto from = std::max (bar, reach + firstBar) - reach;
        const auto to = std::min (bar + reach + 1, curve.size());
        const auto isHigher = [&] (auto other) { return other > curve[bar]; };

        if (curve[bar] < smallestPeak || std::any_of (curve.begin() + from, curve.begin() + to, isHigher))
            continue;

        const auto index = bar - 1;
        const auto before = meanLevel (bars, std::max (index, reach) - reach, index);
        const auto after = meanLevel (bars, index, std::min (index + reach, bars.size()));

        if (! (before <= quiet && after <= quiet))
            peaks.push_back ({ static_cast<int> (bar), curve[bar] });
    }

    return peaks;
}

double windowMax (const std::vector<float>& curve, int bar)
{
    const auto lastBar = std::min (bar + 2, static_cast<int> (curve.size()) - 1);
    auto largest = 0.0;

    for (auto other = std::max (bar - 2, 2); other <= lastBar; ++other)
        largest = std::max (largest, static_cast<double> (curve[static_cast<std::size_t> (other)]));

    return largest;
}

} // namespace tarnik::sections
