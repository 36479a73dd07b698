#pragma once

#include "Analysis/SectionSummary.h"
#include "Findings/TransitionRecords.h"
#include "Words/Vocabulary.h"

#include <span>
#include <vector>

namespace tarnik
{

/** The changes from one kind of section to the next, each with what the reference songs of the vocabulary do there.
    Neighbours with the same label count as one section.
*/
std::vector<SectionTransition> sectionTransitions (std::span<const SectionSummary> sections, Vocabulary vocabulary);

} // namespace tarnik
