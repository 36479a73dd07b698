#include "Findings/SectionTransitions.h"

#include "Words/SectionLabels.h"
#include "Words/SectionStatistics.h"

namespace tarnik
{

/** The key that the statistics have for a label; empty when they can't judge it. */
static std::string statisticKeyForLabel (const std::string& label, Vocabulary vocabulary)
{
    // Electronic songs have too few bridges to tell what is usual around them.
    if (vocabulary == Vocabulary::Electronic && label == "Bridge")
        return {};

    for (const auto& known : sectionLabels (vocabulary))
        if (known.word == label)
            return known.key;

    return {};
}

static std::vector<SectionSummary> mergeEqualNeighbours (std::span<const SectionSummary> sections)
{
    std::vector<SectionSummary> merged;

    for (const auto& section : sections)
    {
        if (! merged.empty() && merged.back().label == section.label)
            merged.back().endBar = section.endBar;
        else
            merged.push_back (section);
    }

    return merged;
}

std::vector<SectionTransition> sectionTransitions (std::span<const SectionSummary> sections, Vocabulary vocabulary)
{
    const auto merged = mergeEqualNeighbours (sections);
    std::vector<SectionTransition> transitions;

    for (std::size_t i = 1; i < merged.size(); ++i)
    {
        const auto& from = merged[i - 1];
        const auto& to = merged[i];
        const auto fromKey = statisticKeyForLabel (from.label, vocabulary);
        const auto probability =
            sectionTransitionProbability (vocabulary, fromKey, statisticKeyForLabel (to.label, vocabulary));

        transitions.push_back ({ from.label,
                                 from.startBar,
                                 from.endBar,
                                 to.label,
                                 to.startBar,
                                 probability.has_value(),
                                 probability.value_or (0),
                                 sectionKindCaseCount (vocabulary, fromKey),
                                 statisticsCorpusSize (vocabulary) });
    }

    return transitions;
}

} // namespace tarnik
