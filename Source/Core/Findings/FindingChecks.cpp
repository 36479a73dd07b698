#include "Findings/FindingChecks.h"

#include "Findings/ContrastChecks.h"
#include "Findings/MaterialChecks.h"
#include "Findings/PauseChecks.h"
#include "Findings/TrackActivity.h"
#include "Findings/TransitionChecks.h"

namespace tarnik
{

static void runStructureChecks (const FindingContext& context, std::vector<Finding>& findings)
{
    const auto weights = trackWeightsForChecks (context.assessedTracks, context.barCount);

    checkTransitionRarity (context, findings);
    checkTransitionPreparation (context, findings);
    checkFirstDropTiming (context, findings);
    checkSectionActivity (context, weights, findings);
    checkAdjacentContrast (context, weights, findings);
}

static void runMaterialAndLevelChecks (const FindingContext& context, std::vector<Finding>& findings)
{
    checkTrackEnds (context, findings);
    checkKickPause (context, findings);
    checkEndingThinsOut (context, findings);
    checkLongRunsWithoutPause (context, findings);
    checkBarelyUsedTracks (context, findings);
    checkDigitalPeak (context, findings);
    checkTrackLength (context, findings);
}

std::vector<Finding> runFindingChecks (const FindingContext& context)
{
    std::vector<Finding> findings;
    checkEmptyTracks (context, findings);

    if (context.assessedTracks.empty())
        return findings;

    runStructureChecks (context, findings);
    runMaterialAndLevelChecks (context, findings);

    if (context.withholdStructure)
        std::erase_if (findings, [] (const Finding& finding) { return finding.area == "struktur"; });

    return findings;
}

} // namespace tarnik
