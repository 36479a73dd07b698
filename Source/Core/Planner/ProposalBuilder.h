#pragma once

#include "Planner/ArrangementVersion.h"
#include "Planner/PlannerInput.h"
#include "Planner/ProposalOptions.h"

namespace tarnik
{

/** Arranges the material along a template. The same input, options and seed give the same version. */
ArrangementVersion buildVersion (const PlannerInput& input, const ProposalOptions& options);

} // namespace tarnik
