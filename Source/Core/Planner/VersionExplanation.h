#pragma once

#include "Planner/ArrangementVersion.h"
#include "Planner/PlannerInput.h"
#include "Planner/ProposalOptions.h"

#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

/** The parts of a version that tell the user what was built and why. */
namespace tarnik
{

/** How many tracks play in each section. */
std::vector<SectionStemCount> countSectionStems (const std::vector<FittedSection>& sections,
                                                 const std::vector<Lane>& lanes);

/** The note that lists how many of all tracks play in each section. */
ProposalNote noteOnSectionStems (const std::vector<SectionStemCount>& stems, std::size_t trackCount);

/** Explains a version whose sections, clips and notes are complete. */
VersionPlan explainVersion (const PlannerInput& input,
                            const ProposalOptions& options,
                            const TemplateRecord& templateRecord,
                            const std::string& tempoText,
                            const std::vector<std::uint64_t>& breakdownTracks,
                            const ArrangementVersion& version);

} // namespace tarnik
