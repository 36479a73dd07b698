#include "Analysis/LabelFit.h"

#include "Numbers/NumberRules.h"
#include "Words/SectionLabels.h"
#include "Words/SectionStatistics.h"

#include <algorithm>
#include <cmath>

namespace tarnik::sections
{

double labelPrior (std::string_view key, Vocabulary vocabulary)
{
    const auto logShare = [vocabulary] (std::string_view kind)
    { return jsLog (sectionKindShare (vocabulary, kind).value_or (0.0)); };

    std::vector<double> shares;

    for (const auto& label : sectionLabels (vocabulary))
        shares.push_back (logShare (label.key));

    const auto [rarest, commonest] = std::ranges::minmax (shares);
    return rarest < commonest ? (logShare (key) - rarest) / (commonest - rarest) : 0.0;
}

/** Falls from 1 at the median through 0.5 at the quartiles to 0 at the extremes. */
static double fitAmong (const SectionLengthStats& usual, double value)
{
    const auto& [minimum, maximum, median, lowerQuartile, upperQuartile] = usual;

    if (value == median)
        return 1.0;

    if (value < median)
    {
        if (median > lowerQuartile && value >= lowerQuartile)
            return 0.5 + (value - lowerQuartile) * 0.5 / (median - lowerQuartile);

        const auto low = std::min (lowerQuartile, median);
        return low > minimum ? (value - minimum) * 0.5 / (low - minimum) : 0.0;
    }

    if (upperQuartile > median && value <= upperQuartile)
        return 1.0 - (value - median) * 0.5 / (upperQuartile - median);

    const auto high = std::max (upperQuartile, median);
    return high < maximum ? (maximum - value) * 0.5 / (maximum - high) : 0.0;
}

double positionFit (std::string_view key, double position, Vocabulary vocabulary)
{
    const auto usual = sectionPositionQuantiles (vocabulary, key);
    return usual ? fitAmong ({ 0.0, 1.0, usual->median, usual->lowerQuartile, usual->upperQuartile }, position) : 0.0;
}

double lengthFit (std::string_view key, int bars, Vocabulary vocabulary)
{
    const auto usual = sectionLengthStats (vocabulary, key);
    return usual && bars >= usual->minimum && bars <= usual->maximum ? fitAmong (*usual, bars) : -INFINITY;
}

} // namespace tarnik::sections
