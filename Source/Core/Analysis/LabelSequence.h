#pragma once

#include "Analysis/SectionRecords.h"
#include "Words/Vocabulary.h"

#include <cstddef>
#include <optional>
#include <string_view>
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
    std::size_t section; ///< place of the section
    std::size_t label; ///< place of the label in the vocabulary
};

/** Finds the best labelling by the sections' evidence, and by the lengths, places and order that are usual for each
    kind of section. Neighbours with the same label count as one long section. Unusual lengths are allowed only when
    nothing else is possible, and a drop always has more energy than the calm sections beside it.
*/
LabelSequence labelSequence (const std::vector<SectionRecord>& sections,
                             Vocabulary vocabulary,
                             std::optional<ExcludedLabel> excluded = {});

/** How common a kind of section is, from 0 for the rarest to 1 for the most common of the vocabulary. */
double labelPrior (std::string_view key, Vocabulary vocabulary);

/** How well a place in the piece, 0..1, suits a kind of section: 1 in the usual middle, 0.5 at its quartiles. */
double positionFit (std::string_view key, double position, Vocabulary vocabulary);

/** How well a length suits a kind of section, likewise; -infinity for a length that never occurs. */
double lengthFit (std::string_view key, int bars, Vocabulary vocabulary);

} // namespace tarnik::sections
