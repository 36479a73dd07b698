#pragma once

#include "Kit/ViewRecords.h"
#include "Pipeline/AnalysisResult.h"
#include "Planner/ArrangementVersion.h"
#include "Planner/PlannerInput.h"
#include "Planner/ProposalOptions.h"
#include "Planner/VersionVariant.h"

#include <cstddef>
#include <vector>

// Between the loaded material and the planner.

/** The template that versions are to follow. */
struct TemplateRequest
{
    std::string key = "techno"; ///< finds a built-in template when the record has no key
    bool isFixed = false; ///< the user chose it; otherwise the tempo does
    tarnik::Vocabulary vocabulary = tarnik::Vocabulary::Electronic; ///< the genre that the tempo chooses from
    tarnik::TemplateRecord record; ///< the template itself
    std::vector<int> handLengths; ///< section lengths drawn by hand, in bars; usually empty
};

/** What the planner needs of the material. It refers to the analysis, which must outlive it. */
tarnik::PlannerInput assemblePlannerInput (const std::vector<tarnik::AnalysisTrack>& tracks,
                                           const tarnik::AnalysisResult& analysis,
                                           const TemplateRequest& request);

/** Builds one version. Material without tracks or bars gives one that isn't built. */
tarnik::ArrangementVersion buildVersionFromMaterial (const std::vector<tarnik::AnalysisTrack>& tracks,
                                                     const tarnik::AnalysisResult& analysis,
                                                     const TemplateRequest& request,
                                                     const tarnik::ProposalOptions& options);

/** A version for the shelf, and how it can be built again. */
struct BuiltVariant
{
    tarnik::VersionVariant variant;
    tarnik::ArrangementVersion version;
};

/** The versions of a whole shelf. */
struct BuiltShelf
{
    std::vector<BuiltVariant> cards; ///< in the order of the shelf
    std::size_t distinctCount = 0; ///< different versions that they were chosen from
};

/** Builds versions that really differ from each other, at most so many. */
BuiltShelf buildShelfCards (const tarnik::PlannerInput& input,
                            const tarnik::ProposalOptions& options,
                            std::size_t maximumCards);

/** The greatest length that a version of the material can have. */
int maxBarsForMaterial (const tarnik::AnalysisResult& analysis);

/** A wanted length, or the greatest one if that is shorter. Very short material limits nothing. */
int possibleTargetBars (int bars, const tarnik::AnalysisResult& analysis);

/** What versions of a wanted length get: a template with many sections may need more. */
int plannedBars (int wantedBars, const tarnik::TemplateRecord& templateRecord, const tarnik::AnalysisResult& analysis);

/** The sections of a template at a length, as a version would have them. */
std::vector<tarnik::FittedSection> fittedSectionsFor (const tarnik::TemplateRecord& templateRecord, int bars);

/** The sections of a version as the plan in the assistant shows them. */
TemplatePlan templateRowsOfVersion (const tarnik::ArrangementVersion& version);
