#pragma once

#include "Findings/Finding.h"
#include "Findings/FindingContext.h"

#include <span>
#include <vector>

/** Checks on how much the sections differ. They need the weight of each assessed track. */
namespace tarnik
{

/** Whether a section merely repeats the first one of its label; one finding for each label that comes again. */
void checkSectionActivity (const FindingContext& context,
                           std::span<const double> weights,
                           std::vector<Finding>& findings);

/** Whether neighbouring sections differ in energy. */
void checkAdjacentContrast (const FindingContext& context,
                            std::span<const double> weights,
                            std::vector<Finding>& findings);

} // namespace tarnik
