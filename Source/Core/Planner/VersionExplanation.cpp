#include "Planner/VersionExplanation.h"

#include "Planner/VersionClips.h"
#include "Words/NoteText.h"

#include <algorithm>

namespace tarnik
{

std::vector<SectionStemCount> countSectionStems (const std::vector<FittedSection>& sections,
                                                 const std::vector<Lane>& lanes)
{
    std::vector<SectionStemCount> stems;

    for (const auto& section : sections)
    {
        const auto count =
            std::count_if (lanes.begin(),
                           lanes.end(),
                           [&] (const Lane& lane) { return lane.playsWithin (section.startBar, section.endBar); });
        stems.push_back ({ section.key, static_cast<std::uint64_t> (count) });
    }

    return stems;
}

ProposalNote noteOnSectionStems (const std::vector<SectionStemCount>& stems, std::size_t trackCount)
{
    std::vector<std::string> counts;

    for (const auto& [key, count] : stems)
        counts.push_back (key + " " + std::to_string (count) + " of " + std::to_string (trackCount));

    return makeNote ("good", sentence ("Stems per section"), joinWithCommas (counts) + ".");
}

static std::vector<std::string> warningTitles (const std::vector<ProposalNote>& notes)
{
    std::vector<std::string> titles;

    for (const auto& note : notes)
        if (note.level == "warn" || note.level == "bad")
            titles.push_back (note.title);

    return titles;
}

VersionPlan explainVersion (const PlannerInput& input,
                            const ProposalOptions& options,
                            const TemplateRecord& templateRecord,
                            const std::string& tempoText,
                            const std::vector<std::uint64_t>& breakdownTracks,
                            const ArrangementVersion& version)
{
    VersionPlan plan;
    plan.kindText = input.isLoop ? "Loop" : "Diagnosis";
    plan.kindText += input.genreMode == "auto" ? ", guessed from the material" : ", set by hand";
    plan.templateName = templateRecord.name;
    plan.templateKey = templateRecord.key;
    plan.templateFixed = input.templateFixed;
    plan.tempoText = tempoText;
    plan.tempo = 240 / input.secondsPerBar;
    plan.offsetSeconds = input.offsetSeconds;
    plan.sourceBars = static_cast<int> (input.sourceBars);
    plan.trackCount = input.tracks.size();
    plan.inactiveTracks = input.analysisTrackCount - input.tracks.size();
    plan.analysisTrackCount = input.analysisTrackCount;
    plan.bars = version.bars;
    plan.sectionCount = version.sections.size();
    plan.sectionStems = countSectionStems (version.sections, version.lanes);
    plan.breakdownStart = version.breakdownStart;
    plan.outroStart = version.outroStart;

    if (version.breakdownStart != 0 && options.depth != BreakdownDepth::withoutKick)
        for (const auto track : breakdownTracks)
            plan.breakdownTracks.push_back (input.tracks[track].name);

    plan.movedRows = movedClipRows (input, version.clips);
    plan.boostRows = boostedClipRows (input, version.clips);
    plan.workOrder = options.rebuild ? "Rebuild, rules run regardless of findings" : "Fix problems only";
    plan.versionText = options.seed != 0 ? "Version " + std::to_string (options.seed) : "Default, not randomized";
    plan.warnings = warningTitles (version.notes);

    return plan;
}

} // namespace tarnik
