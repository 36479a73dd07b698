#pragma once

#include <vector>

namespace tarnik
{

/** The numbers in ascending order, with every NaN at the end. */
std::vector<double> sortedNanLast (std::vector<double> values);

/** The number that lies at a share of the way through sorted numbers, of which there must be one at least: 0.1 leaves
    a tenth of them below it.
*/
double quantile (const std::vector<double>& sortedValues, double share);

} // namespace tarnik
