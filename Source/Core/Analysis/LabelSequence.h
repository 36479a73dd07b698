#pragma once

#include "Analysis/SectionRecords.h"
#include "Words/Vocabulary.h"

#include <cstddef>
#include <optional>
#include <vector>

/** The search for the labels that suit all sections of a piece together. */
namespace tarnik::sections
{

/** A label for each section, by its place in the vocabulary. */
struct LabelSequence
{
    double score = 0; ///< how well it suits; higher is better
    std::vector<std::size_t> labels; ///< empty when no labelling is possible
};

/** A label that one section must not have. */
struct ExcludedLabel
{
    std::size_t fixedSection; ///< place of the section
    std::size_t label; ///< place of the label in the vocabulary
};

/** Finds the best labelling by the sections' evidence, and by the lengths, places and order that are usual for each
    kind of section. Neighbours with the same label count as one long section. Unusual lengths are allowed only when nothing else is
    possible.
*/
LabelSequence labelSequence (const std::vector<SectionRecord>& sections,
                             Vocabulary vocabulary,
                             std::optional<ExcludedLabel> excluded = {});

} // namespace tarnik::sections
