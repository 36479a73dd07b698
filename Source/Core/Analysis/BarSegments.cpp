#include "Analysis/BarSegments.h"

#include "Numbers/NumberRules.h"

#include <algorithm>
#include <cmath>

namespace tarnik::sections
{

/** Tells how unevenly any stretch of bars sounds, at a cost that doesn't depend on its length. */
class Unevenness
{
public:
    explicit Unevenness (std::span<const FeatureRecord> bars)
        : dimensions (bars.front().vector.size()),
          sums (dimensions * (bars.size() + 1))
    {
        for (std::size_t i = 0; i < dimensions * bars.size(); ++i)
        {
            const auto value = bars[i / dimensions].vector[i % dimensions];
            sums[i + dimensions] = { sums[i].values + value, sums[i].squares + value * value };
        }
    }

    /** The mean scatter of the bars from the one to the other index, which is excluded. */
    double operator() (std::size_t from, std::size_t to) const
    {
        const auto count = static_cast<double> (to - from);
        const auto* before = &sums[from * dimensions];
        const auto* after = &sums[to * dimensions];
        auto scatter = 0.0;

        for (std::size_t i = 0; i < dimensions; ++i)
        {
            const auto sum = after[i].values - before[i].values;
            scatter += jsMax (0.0, (after[i].squares - before[i].squares) - sum * sum / count);
        }

        return scatter / static_cast<double> (dimensions);
    }

private:
    /** Over all bars up to one, for one dimension of their feature vectors. */
    struct Sums
    {
        double values = 0;
        double squares = 0;
    };

    const std::size_t dimensions;
    std::vector<Sums> sums;
};

std::vector<int> segmentBars (std::span<const FeatureRecord> bars, bool penalised)
{
    constexpr std::size_t fewestBars = 4;
    constexpr std::size_t longestSegment = 64;
    constexpr std::size_t shortestSegment = 2;

    const auto count = bars.size();

    if (count < fewestBars)
        return {};

    const Unevenness unevenness (bars);
    const auto price = penalised ? jsMax (0.04, unevenness (0, count) / static_cast<double> (count) * 7.0) : 0.0;

    // The best way to divide the bars up to each index, and where its last segment starts.
    std::vector<double> costs (count + 1, INFINITY);
    std::vector<std::size_t> lastStarts (count + 1);
    costs[0] = -price;

    for (auto end = shortestSegment; end <= count; ++end)
    {
        for (auto start = std::max (end, longestSegment) - longestSegment; start + shortestSegment <= end; ++start)
        {
            if (! std::isfinite (costs[start]))
                continue;

            const auto cost = unevenness (start, end) + costs[start] + price;

            if (cost < costs[end])
            {
                costs[end] = cost;
                lastStarts[end] = start;
            }
        }
    }

    std::vector<int> firstBars;

    for (auto start = lastStarts[count]; start > 0; start = lastStarts[start])
        firstBars.push_back (static_cast<int> (start) + 1);

    std::ranges::reverse (firstBars);
    return firstBars;
}

} // namespace tarnik::sections
