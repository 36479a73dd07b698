#include "Numbers/Quantiles.h"

#include "Numbers/NumberRules.h"

#include <algorithm>

namespace tarnik
{

std::vector<double> sortedNanLast (std::vector<double> values)
{
    std::sort (values.begin(), values.end(), lessNanLast);
    return values;
}

double quantile (const std::vector<double>& sortedValues, double share)
{
    return sortedValues[static_cast<std::size_t> (static_cast<double> (sortedValues.size() - 1) * share)];
}

} // namespace tarnik
