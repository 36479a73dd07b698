#pragma once

#include "Pipeline/AnalysisResult.h"
#include "Planner/LoopRecords.h"
#include "Planner/PlannerInput.h"
#include "Planner/ProposalOptions.h"

#include <cstdint>
#include <optional>

/** The extra version that loop material gets: its voices and harmonies take turns from drop to drop. */
namespace tarnik
{

/** Builds that version; nothing when the material isn't loops, has no steady tempo or consists of effects only.

    @param input  made from the analysis
*/
std::optional<LoopVoicingResult>
    planLoopVoicing (const AnalysisResult& analysis, const PlannerInput& input, const ProposalOptions& options);

/** What changed in the drops of a version. */
struct VoicingCounts
{
    std::uint64_t dropsCast = 0; ///< drops in which the voices and harmonies take turns
    std::uint64_t accentsHeld = 0; ///< accents that at least one drop has to do without
    std::uint64_t lateEntries = 0; ///< accents that enter in the middle of a drop
};

/** Leaves one carrier of each group in every drop but the last, and lets the accents come in one after another. */
VoicingCounts
    voiceLoopDrops (const PlannerInput& input, const LoopClassification& classification, ArrangementVersion& version);

} // namespace tarnik
