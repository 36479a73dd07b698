#pragma once

#include "Analysis/SectionRecords.h"
#include "Words/Vocabulary.h"

#include <cstddef>
#include <vector>

/** The search for the labels that suit all sections of a piece together. */
namespace tarnik::sections
{

/** A label for each section, by its place in the vocabulary. */
struct LabelSequence
{
    double score = 0; ///< how well it suits; higher is better
    std::vector<std::size_t> labels; ///< empty without sections
};

/** Finds the best labelling by the sections' evidence, and by the lengths, places and order that are usual for each
    kind of section. Neighbours with the same label count as one long section. Unusual lengths are allowed only when nothing else is
    possible.
*/
LabelSequence labelSequence (const std::vector<SectionRecord>& sections, Vocabulary vocabulary);

} // namespace tarnik::sections
